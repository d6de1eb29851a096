namespace Pellorin.Map;

/// <summary>Finds the map element to which a touch of the city refers.</summary>
/// <remarks>
/// This is the frontmost building whose sprite or balloon is at the touched point, otherwise the element on the touched tile.
/// </remarks>
public static class Touched
{
    static readonly Func<SceneObject, bool> isBuilding = thing => BuildingOf(thing) is { } building && !building.IsLockedForTraining();

    public static MapElement? At(Vector2 screen) => (Building.EDIT_MODE_FLOOR ? null : BuildingAt(screen, isBuilding)) ?? OnTile(screen);

    /// <summary>
    /// Returns the factory at a point of the screen, for example to drop a product on it. Looks through factories for which the given
    /// function returns false.
    /// </summary>
    /// <remarks>Returns even such a factory if it stands on the touched tile.</remarks>
    /// <param name="screen">The point of the screen, in pixels.</param>
    public static Factory2? FactoryAt(Vector2 screen, Func<Factory2, bool> counts) =>
        BuildingAt(screen, thing => BuildingOf(thing) is Factory2 factory && counts(factory)) as Factory2 ?? OnTile(screen) as Factory2;

    /// <summary>Whether the player can see and touch a creature or ship at a point of the screen.</summary>
    /// <remarks>False if a building hides the creature or ship, or if the tutorial currently blocks it.</remarks>
    public static bool IsInSight(MapElement creature, Vector2 screen) => !creature.IsLockedForTraining()
        && (creature.Get<FixedSkeletonAnimation>() is not { } picture
            || App.World.PictureAt(screen, isBuilding)?.IsBefore(picture) != true);

    static Building? BuildingAt(Vector2 screen, Func<SceneObject, bool> counts) =>
        App.World.PictureAt(screen, counts)?.SceneObject.GetInParents<Building>();

    static Building? BuildingOf(SceneObject thing) =>
        thing.GetInParents<Building>() is { isLand: false, assetRules: not { isFloor: true } } building ? building : null;

    static MapElement? OnTile(Vector2 screen) => TileManager2.instance!.GetTile(WorldCamera.Main!.View.ToGround(screen))?.mapElement;
}
