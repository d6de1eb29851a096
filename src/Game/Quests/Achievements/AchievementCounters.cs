namespace Pellorin.Quests;

/// <summary>Determines which achievement counter an action of the player increases.</summary>
/// <remarks>Client and server both use this class, so that their counters have the same values.</remarks>
public static class AchievementCounters
{
    /// <summary>
    /// Returns the name of the achievement counter that an action of the player increases by one, or null if there is none.
    /// </summary>
    /// <param name="makerOf">Returns the factory that makes the named product.</param>
    /// <param name="isLineLoaded">Returns whether the caravan is complete. Called only for the event "OnLoadCargo".</param>
    public static string? GetCounterName(string eventName, IReadOnlyDictionary<string, string> parameters,
        Func<string, BuildingsRules?> makerOf, Func<bool> isLineLoaded) => eventName switch
        {
            "OnCollect" when parameters.TryGetValue("product", out var product) => GetProductCounterName(makerOf(product)),
            "OnCompleteOrder" => ProfileKeyValueManager.METRIC_DELIVERED_ORDERS,
            "OnLoadCargo" when isLineLoaded() => ProfileKeyValueManager.METRIC_DELIVERED_CARAVANS,
            _ => null,
        };

    static string? GetProductCounterName(BuildingsRules? factory) => factory switch
    {
        { type: MapElement.Type.plantProducer } => ProfileKeyValueManager.METRIC_PLANT_PRODUCTS,
        { type: MapElement.Type.fruitProducer } => ProfileKeyValueManager.METRIC_FRUIT_PRODUCTS,
        { type: MapElement.Type.meatProducer } => ProfileKeyValueManager.METRIC_MEAT_PRODUCTS,
        { menuType: MenuTabs.Animals or MenuTabs.Wonders } => ProfileKeyValueManager.METRIC_DNA_PRODUCTS,
        _ => null,
    };
}
