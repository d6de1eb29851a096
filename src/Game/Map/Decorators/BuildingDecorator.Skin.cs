using static Pellorin.Map.MapElementsCollection;

namespace Pellorin.Map;

// Chooses the skin of a building whose drawing depends on its position, for example at the edge of the land.
public partial class BuildingDecorator
{
    protected static readonly direction[] allCorners = [direction.topLeft, direction.topRight, direction.downLeft, direction.downRight];
    static readonly direction[] mirroredCorners = [direction.topRight, direction.topLeft, direction.downRight, direction.downLeft];
    static readonly direction[] downCorners = [direction.downLeft, direction.downRight];

    /// <summary>Whether the building stands directly on land that belongs to the player.</summary>
    /// <remarks>False on land that is still for sale, and for a placed floor tile, which replaces the land in the tile grid.</remarks>
    protected bool IsOnPlatform => FloorBelow is { type: MapElement.Type.platform };

    MapElement? FloorBelow => _tileManager2.GetFloorTile(Transform.Position)?.mapElement;

    protected void UpdateSkelSkinWithRemainderAndCorner()
    {
        if (owner.assetRules is not { } rules)
            return;
        var parts = new List<string>(3);
        if (rules.hasRemainder)
            parts.Add(GetTranslatedRemainder());
        if (rules.reactToCorner)
            parts.Add(GetCornerSituation(!rules.reactToTopCorner ? downCorners : flipped ? mirroredCorners : allCorners));
        if (rules.floatable && IsOnPlatform)
            parts.Add("shadow");
        if (parts.Count == 0 && rules.menuType != MenuTabs.Decorations)
            return;
        // If the drawing has no skin for this position, it must not keep the previous one. For example, a floor tile that was moved from
        // the sky to land would still show its lower side.
        if (!ChangeSkin(parts.Count == 0 || parts is ["00"] ? "default" : string.Join('-', parts)))
            ChangeSkin("default");
        // Tab 0 of the decorations contains the floors. In the sky, the player also sees their lower side.
        if (rules.subMenuType == 0 && isOnSpace)
            ChangeSkin("floating");
    }

    /// <summary>Returns the building's position within a square of 4 x 4 tiles, as two digits.</summary>
    /// <remarks>The digits are part of the name of the building's skin.</remarks>
    string GetTranslatedRemainder()
    {
        var (x, z) = _tileManager2.GetTilePosition(Transform.Position);
        return $"{(x + 1) % 4}{(z + 1) % 4}";
    }

    /// <summary>Returns one digit for each of the given directions: 1 if the land ends on that side of the building, otherwise 0.</summary>
    /// <remarks>The digits are part of the name of the building's skin. On land that is still for sale, all digits are 1.</remarks>
    string GetCornerSituation(direction[] corners) =>
        FloorBelow is { assetRules.menuType: MenuTabs.Land, type: not MapElement.Type.platform }
        ? new('1', corners.Length)
        : string.Concat(corners.Select(corner => _sceneManager.mapElements.CheckIfAtPlatformCorner(owner, corner) ? '1' : '0'));

    /// <summary>Updates the building's skin when the player buys land.</summary>
    /// <remarks>The edge of the land may then be elsewhere.</remarks>
    void _networkManager_EventAdded(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        if (args.nevent is { Type: "OnUpgrade" } upgrade
            && Enum.TryParse<MapElement.Type>(upgrade.Parameters.GetValueOrDefault("building"), out var type)
            && type is >= MapElement.Type.extension and <= MapElement.Type.impossibleExtension)
            UpdateSkelSkinWithRemainderAndCorner();
    }
}
