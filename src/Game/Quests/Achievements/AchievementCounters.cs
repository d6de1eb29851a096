namespace Pellorin.Quests;

/// <summary>What an action of the player counts for. Game and server both ask, so that their counters agree.</summary>
public static class AchievementCounters
{
    /// <summary>The setting that rises by one, or null.</summary>
    /// <param name="isLineLoaded">For "OnLoadCargo": the caravan is complete.</param>
    public static string? CountedBy(string eventName, IReadOnlyDictionary<string, string> parameters,
        Func<string, BuildingsRules?> makerOf, Func<bool> isLineLoaded) => eventName switch
        {
            "OnCollect" when parameters.TryGetValue("product", out var product) => CounterOf(makerOf(product)),
            "OnCompleteOrder" => ProfileKeyValueManager.METRIC_DELIVERED_ORDERS,
            "OnLoadCargo" when isLineLoaded() => ProfileKeyValueManager.METRIC_DELIVERED_CARAVANS,
            _ => null,
        };

    static string? CounterOf(BuildingsRules? factory) => factory switch
    {
        { type: MapElement.Type.plantProducer } => ProfileKeyValueManager.METRIC_PLANT_PRODUCTS,
        { type: MapElement.Type.fruitProducer } => ProfileKeyValueManager.METRIC_FRUIT_PRODUCTS,
        { type: MapElement.Type.meatProducer } => ProfileKeyValueManager.METRIC_MEAT_PRODUCTS,
        { menuType: MenuTabs.Animals or MenuTabs.Wonders } => ProfileKeyValueManager.METRIC_DNA_PRODUCTS,
        _ => null,
    };
}
