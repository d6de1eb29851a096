namespace Pellorin.Map;

/// <summary>Finds free space on the city's map for a new element, such as a building.</summary>
/// <remarks>Decorations are placed near the preferred position. Buildings are also placed near others of the same type.</remarks>
public sealed class ProperPositionFactory : DravelObject
{
    const int FirstDecoration = 2000;
    const int Rings = 30, NearRings = 6;

    /// <summary>Chooses where a new map element is placed, and returns the corner tile of that free space.</summary>
    /// <remarks>Throws an exception if there is no free space.</remarks>
    public IntVector2 GetProperPosition(MapElement element, Vector3 prefredPoint)
    {
        var preferred = _tileManager2.GetTile(prefredPoint)?.position ??
            throw new InvalidOperationException($"There is no room for {element.typeString} outside the map.");
        if (IsDecoration(element) && FindClosestFreeTile(element, preferred, Rings) is { } near)
            return near;
        return FindBestTiles(element, FindFreeTiles(element), preferred) ??
            throw new InvalidOperationException($"There is no room for {element.typeString}.");
    }

    /// <summary>Returns the corner tile of the free space that is nearest to the given tile, or null if there is none nearby.</summary>
    /// <remarks>
    /// The distance is measured from the middle of the space. Only decorations are placed on roads if there is other space nearby.
    /// </remarks>
    public IntVector2? FindFreeSpaceNear(MapElement element, IntVector2 middle) =>
        FindClosestFreeTile(element, middle, NearRings, corner => IsDecoration(element) || CountFloors(corner, element.size) == 0)
        ?? FindClosestFreeTile(element, middle, Rings);

    static bool IsDecoration(MapElement element) => element.assetRules?.menuType == MenuTabs.Decorations;

    IntVector2? FindClosestFreeTile(MapElement element, IntVector2 preferred, int rings, Func<IntVector2, bool>? counts = null)
    {
        for (var ring = 0; ring <= rings; ring++)
            foreach (var offset in Ring(ring))
                if (preferred + offset - element.size.Half is var corner && IsFree(element, preferred + offset)
                    && counts?.Invoke(corner) != false)
                    return corner;
        return null;
    }

    /// <summary>Returns how many tiles of an area are covered by a road or another floor.</summary>
    static int CountFloors(IntVector2 corner, IntVector2 size)
    {
        var count = 0;
        for (var z = corner.z; z < corner.z + size.z; z++)
            for (var x = corner.x; x < corner.x + size.x; x++)
                if (_tileManager2.GetFloorTile(x, z)?.mapElement is { isLand: false })
                    count++;
        return count;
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

    IntVector2? FindBestTiles(MapElement element, IEnumerable<IntVector2> corners, IntVector2 preferred)
    {
        var candidates = corners.ToList();
        if ((int)element.type >= FirstDecoration)
            return FindClosestTo(preferred, candidates, element.size);

        var size = element.size;
        if (candidates.GroupBy(corner => CountFloors(corner, size)).MinBy(places => places.Key) is { } barest)
            candidates = [.. barest];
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
