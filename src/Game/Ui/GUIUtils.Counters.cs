namespace Pellorin.Ui;

// This part of the class finds the counters on the screen, and the positions to which the icons of received items fly.
public static partial class GUIUtils
{
    static Canvas? _canvas;

    /// <summary>
    /// The canvas in front of all popups, which holds flying items, tooltips, alerts and dragged products. Null until the city's scene is
    /// loaded.
    /// </summary>
    public static Canvas? canvas =>
        _canvas.Alive() ?? (_canvas = App.Scenes.FindAll<Canvas>(includeInactive: true)
            .LastOrDefault(canvas => canvas.SceneObject.Name == "Canvas"));

    /// <summary>
    /// Returns the on-screen counter for the given item type, such as the gem counter. Items without a counter of their own belong to the
    /// counter of the warehouse.
    /// </summary>
    public static Indicator? GetIndicator(Resource.Type type) => type switch
    {
        Resource.Type.gem => Counter<GemIndicator>.Instance,
        Resource.Type.money => Counter<MoneyIndicator>.Instance,
        Resource.Type.xp => Counter<LevelIndicator>.Instance,
        Resource.Type.leaguePoint => Counter<RankIndicator>.Instance,
        Resource.Type.population => Counter<PopulationIndicator>.Instance,
        _ => Counter<StorageIndicator>.Instance,
    };

    /// <summary>Returns the screen position, in pixels, to which the icons of received items of the given type fly.</summary>
    /// <remarks>
    /// Money, gems and stored items fly to the counters of the open page, if it has any. Items without a visible counter of their own fly to
    /// the warehouse's counter.
    /// </remarks>
    public static Vector3 GetDestination(Resource.Type type)
    {
        var storage = Counter<StorageIndicator>.Instance;
        var page = Navigator.instance?.Peek() is { transitionCompleted: true } open ? open.SceneObject : null;
        Component? own = type switch
        {
            Resource.Type.money when page?.GetInChildren<ScreenMoneyIndicator>() is { } counter => counter,
            Resource.Type.gem when page?.GetInChildren<ScreenGemIndicator>() is { } counter => counter,
            Resource.Type.caravansaryBoostHours => Counter<CaravansaryIndicator>.Instance,
            var _ when type.isToken => Counter<MenuButton>.Instance,
            _ => GetIndicator(type),
        };
        if (own == null || own == storage || !own.IsActive)
            own = page?.GetInChildren<CaravansaryStorageIndicator>();
        if (own == null)
            return storage?.visiblePositionRect.Position ?? default;
        // Some variants of a counter have no icon. The received items then fly to the middle of the counter.
        var target = own is Indicator { iconImage: { SceneObject: not null } icon } ? icon : own;
        return new(target.SceneObject.Box.WorldRectangle.Middle, 0);
    }

    /// <summary>
    /// Finds the only on-screen counter of the given class, such as <see cref="GemIndicator"/>, even while the counter is hidden, and
    /// caches it.
    /// </summary>
    static class Counter<T> where T : Component
    {
        static T? found;

        static Counter() => Scenes.Replaced += () => found = null;

        public static T? Instance => found.Alive() ?? (found = App.Scenes.Find<T>(includeInactive: true));
    }
}
