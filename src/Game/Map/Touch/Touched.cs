namespace Pellorin.Map;

/// <summary>
/// Tells what a touch of the city means: whose picture is in front there, bubbles included, and only where there is none, what
/// stands on the tile. Floors and land are found by their tile.
/// </summary>
public static class Touched
{
    static readonly Func<SceneObject, bool> isBuilding = thing => BuildingOf(thing) is { } building && !building.IsLockedForTraining();

    public static MapElement? At(Vector2 screen) => (Building.EDIT_MODE_FLOOR ? null : BuildingAt(screen, isBuilding)) ?? OnTile(screen);

    /// <summary>The factory that a product can be dropped on there. Others are no obstacle.</summary>
    public static Factory2? FactoryAt(Vector2 screen, Func<Factory2, bool> counts) =>
        BuildingAt(screen, thing => BuildingOf(thing) is Factory2 factory && counts(factory)) as Factory2 ?? OnTile(screen) as Factory2;

    /// <summary>A creature or a ship that is hit there: not through a house, nor past what the tutorial points at.</summary>
    public static bool IsInSight(MapElement creature, Vector2 screen) => !creature.IsLockedForTraining()
        && (creature.Get<FixedSkeletonAnimation>() is not { } picture || App.World.PictureAt(screen, isBuilding)?.IsBefore(picture) != true);

    static Building? BuildingAt(Vector2 screen, Func<SceneObject, bool> counts) => App.World.PictureAt(screen, counts)?.SceneObject.GetInParents<Building>();

    static Building? BuildingOf(SceneObject thing) =>
        thing.GetInParents<Building>() is { isLand: false, assetRules: not { isFloor: true } } building ? building : null;

    static MapElement? OnTile(Vector2 screen) => TileManager2.instance!.GetTile(WorldCamera.Main!.View.ToGround(screen))?.mapElement;
}
