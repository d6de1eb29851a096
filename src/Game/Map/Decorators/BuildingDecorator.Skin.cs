using static Pellorin.Map.MapElementsCollection;

namespace Pellorin.Map;

// Some drawings have a skin for each way in which they can meet the edge of the land, or their like.
public partial class BuildingDecorator
{
    protected static readonly direction[] allCorners = [direction.topLeft, direction.topRight, direction.downLeft, direction.downRight];
    static readonly direction[] mirroredCorners = [direction.topRight, direction.topLeft, direction.downRight, direction.downLeft];
    static readonly direction[] downCorners = [direction.downLeft, direction.downRight];

    /// <summary>On a platform, not on land that has not been bought.</summary>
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
        ChangeSkin(parts.Count == 0 || parts is ["00"] ? "default" : string.Join('-', parts));
        if (rules.subMenuType == 0 && isOnSpace)
            ChangeSkin("floating");
    }

    /// <summary>Where in a square of 4 x 4 tiles it stands.</summary>
    string GetTranslatedRemainder()
    {
        var (x, z) = _tileManager2.GetTilePosition(Transform.Position);
        return $"{(x + 1) % 4}{(z + 1) % 4}";
    }

    /// <summary>A digit for each corner: 1 where the land ends.</summary>
    string GetCornerSituation(direction[] corners) => FloorBelow is { assetRules.menuType: MenuTabs.Land, type: not MapElement.Type.platform }
        ? new('1', corners.Length)
        : string.Concat(corners.Select(corner => _sceneManager.mapElements.CheckIfAtPlatformCorner(owner, corner) ? '1' : '0'));

    /// <summary>New land changes the edges of what stands beside it.</summary>
    void _networkManager_EventAdded(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        if (args.nevent is { Type: "OnUpgrade" } upgrade
            && Enum.TryParse<MapElement.Type>(upgrade.Parameters.GetValueOrDefault("building"), out var type)
            && type is >= MapElement.Type.extension and <= MapElement.Type.impossibleExtension)
            UpdateSkelSkinWithRemainderAndCorner();
    }
}
