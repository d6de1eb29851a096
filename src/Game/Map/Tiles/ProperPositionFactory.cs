namespace Pellorin.Map;

/// <summary>Finds free space on the city's map for a new element, such as a building.</summary>
/// <remarks>
/// Decorations are placed near the preferred position. Buildings are also placed near others of the same type, and only on a road if there
/// is no other space.
/// </remarks>
public sealed class ProperPositionFactory : DravelObject
{
    const int FirstDecoration = 2000;
    const int Rings = 30;

    /// <summary>Chooses where a new map element is placed, and returns the corner tile of that free space.</summary>
    /// <remarks>Throws an exception if there is no free space.</remarks>
    public IntVector2 GetProperPosition(MapElement element, Vector3 prefredPoint)
    {
        var preferred = _tileManager2.GetTile(prefredPoint)?.position ??
            throw new InvalidOperationException($"There is no room for {element.typeString} outside the map.");
        if (element.assetRules?.menuType == MenuTabs.Decorations && FindClosestFreeTile(element, preferred) is { } near)
            return near;
        var free = FindFreeTiles(element).ToList();
        var open = free.FindAll(corner => IsOpen(corner, element.size));
        // Without other space, a new house may cover a road. But the player would not see a new road below a house.
        return FindBestTiles(element, open.Count > 0 || _tileManager2.IsFloorElement(element) ? open : free, preferred) ??
            throw new InvalidOperationException($"There is no room for {element.typeString}.");
    }

    /// <summary>Returns the corner tile of the free space that is nearest to the given tile, or null if there is none nearby.</summary>
    /// <remarks>
    /// The distance is measured from the middle of the space. Roads are not placed below buildings, which would hide them.
    /// </remarks>
    public IntVector2? FindClosestFreeTile(MapElement element, IntVector2 preferred)
    {
        var isFloor = element.assetRules?.isFloor == true;
        for (var ring = 0; ring <= Rings; ring++)
            foreach (var offset in Ring(ring))
            {
                var corner = preferred + offset - element.size.Half;
                if (IsFree(element, preferred + offset) && (!isFloor || IsOpen(corner, element.size)))
                    return corner;
            }
        return null;
    }

    /// <summary>Returns the offsets from a tile to all tiles that are the given number of steps away.</summary>
    /// <remarks>The offsets are in the order in which the tiles are tried.</remarks>
    static IEnumerable<IntVector2> Ring(int distance)
    {
        for (var z = 0; z <= distance; z++)
        {
            var x = distance - z;
            yield return new(x, z);
            yield return new(-x, -z);
            if (x == 0 || z == 0)
                continue;
            yield return new(x, -z);
            yield return new(-x, z);
        }
    }

    /// <summary>Returns the corner tile of each area on the map where the given element can be placed.</summary>
    /// <remarks>The areas are in the order of the tiles.</remarks>
    IEnumerable<IntVector2> FindFreeTiles(MapElement element) =>
        _tileManager2.tiles.Where(center => IsFree(element, center.position)).Select(center => center.position - element.size.Half);

    bool IsFree(MapElement element, IntVector2 center)
    {
        var size = element.size;
        var corner = center - size.Half;
        var (floats, isFloor) = (element.assetRules?.floatable == true, element.assetRules?.isFloor == true);
        for (var z = corner.z; z < corner.z + size.z; z++)
            for (var x = corner.x; x < corner.x + size.x; x++)
                if (!_tileManager2.IsTileAvailable(_tileManager2.GetTile(x, z), floats, isFloor))
                    return false;
        return true;
    }

    /// <summary>Whether there is neither a building nor a road in an area.</summary>
    bool IsOpen(IntVector2 corner, IntVector2 size)
    {
        for (var z = corner.z; z < corner.z + size.z; z++)
            for (var x = corner.x; x < corner.x + size.x; x++)
                if (_tileManager2.GetTile(x, z)?.mapElement is { isLand: false })
                    return false;
        return true;
    }

    IntVector2? FindBestTiles(MapElement element, List<IntVector2> candidates, IntVector2 preferred)
    {
        if ((int)element.type >= FirstDecoration)
            return FindClosestTo(preferred, candidates, element.size);

        var size = element.size;
        var middle = size.x * size.z / 2;
        var toMiddle = new IntVector2(middle % size.x, middle / size.x);
        var nearnessWeight = 7 / (WorldCamera.Main?.OrthographicSize ?? 3);
        var (best, bestScore) = ((IntVector2?)null, 0f);
        foreach (var corner in candidates)
        {
            var nearness = Math.Max(0, 1 - (corner + toMiddle).DistanceTo(preferred) / 20f);
            var score = nearness * nearnessWeight + Math.Min(CalculateSimilarityScore(corner, size, element.type), 4);
            if (score > bestScore)
                (best, bestScore) = (corner, score);
        }
        return best ?? FindClosestTo(preferred, candidates, size);
    }

    /// <summary>Returns the corner tile of the area that is nearest to the preferred tile.</summary>
    /// <remarks>The distance counts from the nearest tile of each area.</remarks>
    static IntVector2? FindClosestTo(IntVector2 preferred, List<IntVector2> corners, IntVector2 size)
    {
        var (best, bestDistance) = ((IntVector2?)null, int.MaxValue);
        foreach (var corner in corners)
        {
            var nearest = new IntVector2(
                Math.Clamp(preferred.x, corner.x, corner.x + size.x - 1), Math.Clamp(preferred.z, corner.z, corner.z + size.z - 1));
            if (nearest.DistanceTo(preferred) is var distance && distance < bestDistance)
                (best, bestDistance) = (corner, distance);
        }
        return best;
    }

    /// <summary>Returns how many of the eight tiles next to the corners of an area contain an element of the given type.</summary>
    int CalculateSimilarityScore(IntVector2 corner, IntVector2 size, MapElement.Type type)
    {
        var (min, max) = (corner, corner + size - new IntVector2(1, 1));
        ReadOnlySpan<IntVector2> around =
        [
            new(min.x, max.z + 1), new(min.x - 1, max.z), new(min.x, min.z - 1), new(min.x - 1, min.z),
            new(max.x + 1, max.z), new(max.x, max.z + 1), new(max.x + 1, min.z), new(max.x, min.z - 1),
        ];
        var count = 0;
        foreach (var (x, z) in around)
            if (_tileManager2.GetTile(x, z)?.mapElement?.type == type)
                count++;
        return count;
    }
}
