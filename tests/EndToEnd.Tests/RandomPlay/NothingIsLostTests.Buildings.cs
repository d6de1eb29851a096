
namespace Pellorin.EndToEnd;

// Random actions of a player who builds and changes the city.
public sealed partial class NothingIsLostTests
{
    Action[] Buildings =>
    [
        BuildAnything,
        BuildAnything,
        () => Any<Building>(house => house.state == Building.State.opening)?.Select(false),
        () => Any<Building>(house => house.state == Building.State.opening)?.Select(false),
        () => Any<Building>(house => house is { state: Building.State.normal, locked: false }
            && house.upgradeRequirements.enough)?.Upgrade(0),
        () => FinishForGems(Any<Building>(house => house.state == Building.State.underConstruction)),
        () => MoveAway(Any<Building>(house => house is { state: Building.State.normal, assetRules.movable: true, level: > 0 })),
        () => Mirror(Any<Building>(house => house is { state: Building.State.normal, assetRules.rotatable: true })),
        () => Any<Decorative>(thing => thing.state == Building.State.normal)?.DestroyBuilding(),
    ];

    void BuildAnything()
    {
        var kinds = MenuData.instance.Values.SelectMany(category => category)
            .Where(kind => kind.available && kind.constructionRequirements.enough
            && SceneManager.instance!.PlayerHasEnoughPopulationForBuildingConstruction(kind)).ToList();
        Build(kinds[random.Next(kinds.Count)].rules.type);
    }

    static void FinishForGems(Building? site)
    {
        if (site != null && PurchaseManager.instance!.TryToConsumeGem(1, Player.ResourceUpdateEvent.ConstructionSkipWithGem,
            site.typeString))
            site.FinishCreate(1, setToOpening: true);
    }

    static void MoveAway(Building? house)
    {
        if (house == null)
            return;
        TileManager2.instance!.ClearTiles(house);
        var place = TileManager2.instance.FindEmptySpot(house, house.Transform.Position + new Vector3(3, 0, 2));
        house.DispatchMoveEvent(new(place, isBegin: false, isEnd: true, []));
        TileManager2.instance.PlaceByTransformPosition(house);
    }

    static void Mirror(Building? house)
    {
        house?.DispatchRotateEvent();
        house?.DispatchVariantChange();
    }
}
