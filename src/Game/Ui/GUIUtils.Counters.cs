namespace Pellorin.Ui;

// Where the counters are, and what flies to them.
public static partial class GUIUtils
{
    static Canvas? _canvas;

    /// <summary>What lies above everything: flights, cards, alerts and what is dragged. Absent until the city's scene is there.</summary>
    public static Canvas? canvas =>
        _canvas.Alive() ?? (_canvas = App.Scenes.FindAll<Canvas>(includeInactive: true).LastOrDefault(canvas => canvas.SceneObject.Name == "Canvas"));

    /// <summary>The counter that shows a kind; the warehouse's for all that have none of their own.</summary>
    public static Indicator? GetIndicator(Resource.Type type) => type switch
    {
        Resource.Type.gem => Counter<GemIndicator>.Instance,
        Resource.Type.money => Counter<MoneyIndicator>.Instance,
        Resource.Type.xp => Counter<LevelIndicator>.Instance,
        Resource.Type.leaguePoint => Counter<RankIndicator>.Instance,
        Resource.Type.population => Counter<PopulationIndicator>.Instance,
        _ => Counter<StorageIndicator>.Instance,
    };

    /// <summary>The point of the screen to which items of a kind fly. What has no place of its own now goes to the warehouse.</summary>
    public static Vector3 GetDestination(Resource.Type type)
    {
        var storage = Counter<StorageIndicator>.Instance;
        Component? own = type switch
        {
            Resource.Type.caravansaryBoostHours => Counter<CaravansaryIndicator>.Instance,
            var _ when type.isToken => Counter<MenuButton>.Instance,
            _ => GetIndicator(type),
        };
        if (own == null || own == storage || !own.IsActive)
            return storage?.visiblePositionRect.Position ?? default;
        // some counters have another look, without that icon
        return (own is Indicator { iconImage: { SceneObject: not null } icon } ? icon : own).Transform.Position;
    }

    /// <summary>The one of its class, also while it is hidden.</summary>
    static class Counter<T> where T : Component
    {
        static T? found;

        public static T? Instance => found.Alive() ?? (found = App.Scenes.Find<T>(includeInactive: true));
    }
}
