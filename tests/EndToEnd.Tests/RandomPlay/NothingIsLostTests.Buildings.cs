
/*
 * Supplies random actions that build, upgrade, finish, move, mirror and remove buildings by
 * calling the game's methods directly instead of using the mouse. Apart from BuildAnything, they
 * pick a random building in a fitting state and do nothing if there is none. The actions feed each
 * other: FinishForGems brings a site to the opening state, in which the Select actions can find
 * it.
 */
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
        Upgrade<Building>,
        Upgrade<Residency>,
        Upgrade<TradeCenter>,
        FinishForGems,
        () => MoveAway(Any<Building>(house => house is { state: Building.State.normal, assetRules.movable: true, level: > 0 })),
        () => Mirror(Any<Building>(house => house is { state: Building.State.normal, assetRules.rotatable: true })),
        () => Any<Decorative>(thing => thing.state == Building.State.normal)?.DestroyBuilding(),
    ];

    /// <summary>Builds something from a random category of the build menu, because most buildings in the menu are decorations.</summary>
    void BuildAnything()
    {
        // Categories without a buildable kind are dropped, so the second draw has at least one
        // kind. The first draw needs at least one category to remain.
        var categories = MenuData.instance.Values.Select(category => category
            .Where(kind => kind.available && kind.constructionRequirements.enough
            && SceneManager.instance!.PlayerHasEnoughPopulationForBuildingConstruction(kind)).ToList())
            .Where(category => category.Count > 0).ToList();
        var kinds = categories[random.Next(categories.Count)];
        Build(kinds[random.Next(kinds.Count)].rules.type);
    }

    void Upgrade<T>() where T : Building
    {
        // Passes on only the gem part of the price: 5 gems and 10 of another product give 5, and a
        // price without gems gives 0.
        if (Any<T>(house => house is { state: Building.State.normal, locked: false, upgradable: true } && house.upgradeRequirements.enough)
            is { } house)
            house.Upgrade(house.upgradeRequirements.Where(price => price.product.type == Resource.Type.gem).Sum(price => price.count));
    }

    void FinishForGems()
    {
        if (FindSite() == null)
            Upgrade<Residency>();
        // Searches again, since the upgrade may have found no house. The gem is taken only once a
        // site is found, and the site is finished only if the payment succeeds.
        if (FindSite() is { } site && PurchaseManager.instance!.TryToConsumeGem(1, Player.ResourceUpdateEvent.ConstructionSkipWithGem,
            site.typeString))
            site.FinishCreate(1, setToOpening: true);

        Building? FindSite() => Any<Building>(house => house.state == Building.State.underConstruction);
    }

    static void MoveAway(Building? house)
    {
        if (house == null)
            return;
        // The order matters: the house gives up its tiles before the search for a new spot, and
        // the move event comes before the placing, which goes by the house's position.
        TileManager2.instance!.ClearTiles(house);
        var place = TileManager2.instance.FindEmptySpot(house, house.Transform.Position + new Vector3(3, 0, 2));
        house.DispatchMoveEvent(new(place, isBegin: false, isEnd: true, []));
        TileManager2.instance.PlaceByTransformPosition(house);
    }

    static void Mirror(Building? house)
    {
        // Without a rotatable building, house is null and both calls are skipped.
        house?.DispatchRotateEvent();
        house?.DispatchVariantChange();
    }
}
