namespace Pellorin.Ui;

/// <summary>
/// Lets items fly: what the player wins goes to its counter, what is spent drops into the place that takes it. It only shows
/// what has happened: change the player first. The counters follow when the items land.
/// </summary>
/// <remarks>
/// A source is a point of the screen in pixels, such as a button's <see cref="Transform.Position"/>, or with is3D a point of
/// the city. All times are seconds.
/// </remarks>
public static class GUIAnimator
{
    /// <summary>More items than these fly as one.</summary>
    const int oneByOneLimit = 9;

    const float oneByOneDelay = 0.15f;

    const int gemsInBurst = 20;

    static readonly List<ExplodeItem> explodItem = [];

    /// <summary>Grows in the middle of the screen, shines there for a moment, and flies on.</summary>
    public static void Reward(Requirement reward, Vector3 source, float duration, float delay = 0, bool is3D = false) =>
        Reward(reward.product.type, reward.count, source, duration, delay, is3D);

    /// <inheritdoc cref="Reward(Requirement, Vector3, float, float, bool)"/>
    public static void Reward(Resource.Type type, int quantity, Vector3 source, float duration, float delay = 0, bool is3D = false) =>
        FloatingItem.Instantiate<RewardItem>()?.Create(type, quantity, OnScreen(source, is3D), duration, delay);

    /// <summary>One icon with the whole amount flies to the counter, or without a destination rises and fades.</summary>
    public static void Achieve(Requirement requirement, Vector3 source, float duration, float delay = 0, bool is3D = false,
        bool hasDestination = true) =>
        Achieve(requirement.product.type, requirement.count, source, duration, delay, is3D, hasDestination);

    /// <inheritdoc cref="Achieve(Requirement, Vector3, float, float, bool, bool)"/>
    public static void Achieve(Resource.Type type, int quantity, Vector3 source, float duration, float delay = 0, bool is3D = false,
        bool hasDestination = true)
    {
        if (quantity <= 0)
            return;
        if (FloatingItem.Instantiate<AchievedItem>() is { } item)
        {
            item.hasDestination = hasDestination;
            item.Create(type, quantity, OnScreen(source, is3D), duration, delay);
        }
        if (type.isStorageResource)
            Player.instance!.FireAchieveHappen(true);
    }

    /// <summary>An icon for each item, one after the other, or one icon for many.</summary>
    public static void AchieveOneByOne(Requirement requirement, Vector3 source, float duration, float delay = 0, bool is3D = false,
        bool hasDestination = true) =>
        AchieveOneByOne(requirement.product.type, requirement.count, source, duration, delay, is3D, hasDestination);

    /// <inheritdoc cref="AchieveOneByOne(Requirement, Vector3, float, float, bool, bool)"/>
    public static void AchieveOneByOne(Resource.Type type, int quantity, Vector3 source, float duration, float delay = 0,
        bool is3D = false, bool hasDestination = true)
    {
        quantity *= Player.instance!.GetResourceMultiplier(type);
        if (quantity > oneByOneLimit)
            Achieve(type, quantity, source, duration, delay, is3D, hasDestination);
        else
            for (var i = 0; i < quantity; i++)
                Achieve(type, 1, source, duration, delay + i * oneByOneDelay, is3D, hasDestination);
    }

    /// <summary>
    /// What was spent drops into its place: an icon for each item, or if there are many of a kind, one for each kind.
    /// </summary>
    /// <param name="resources">What was spent.</param>
    /// <param name="source">Where it drops; on the screen its middle, if nothing is given.</param>
    /// <param name="duration">Of each fall.</param>
    /// <param name="delay">Before the first.</param>
    /// <param name="is3D">It drops into the city.</param>
    /// <param name="preventGUIUpdating">The caller moves the counters.</param>
    /// <param name="showMines">With a minus sign.</param>
    /// <param name="sourceScale">The size of the icons, if the usual one does not fit.</param>
    /// <param name="start">Where they come from, if not from above.</param>
    public static void ReduceOneByOne(Requirements resources, Vector3 source = default, float duration = 1, float delay = 0,
        bool is3D = false, bool preventGUIUpdating = false, bool showMines = true, float? sourceScale = null, Vector3? start = null)
    {
        var player = Player.instance!;
        var shown = resources.ConvertAll(spent => (spent.product.type, Count: spent.count * player.GetResourceMultiplier(spent)));
        if (!is3D && source == default)
            source = GUIUtils.canvas?.Transform.Position ?? default;
        if (shown.Exists(spent => spent.Count > oneByOneLimit))
            Reduce(shown, source, duration, delay, is3D, showMines, sourceScale, start);
        else
            foreach (var (type, count) in shown)
                for (var i = 0; i < count; i++)
                    Reduce([(type, 1)], source, duration, delay + i * oneByOneDelay, is3D, showMines, sourceScale, start);
        if (!preventGUIUpdating)
            UpdateCounters(shown);
    }

    /// <summary>Prepares a single gem, see <see cref="CreateGems"/>.</summary>
    public static void CreateGem(Vector3 source, float duration, float delay = 0, bool is3D = false) =>
        CreateGems(Resource.Type.gem, 1, source, duration, delay, is3D);

    /// <summary>Prepares a burst, which waits for <see cref="StartExplodeAnimation"/>.</summary>
    public static void CreateGems(Resource.Type type, int quantity, Vector3 source, float duration, float delay = 0, bool is3D = false)
    {
        explodItem.Clear();
        for (var i = 0; i < gemsInBurst && quantity > 0; i++)
            if (FloatingItem.Instantiate<ExplodeItem>() is { } item)
            {
                item.Create(type, quantity, OnScreen(source, is3D), duration, delay);
                explodItem.Add(item);
            }
    }

    public static void StartExplodeAnimation()
    {
        foreach (var item in explodItem)
            item.Alive()?.StartAnimation();
        explodItem.Clear();
    }

    static void Reduce(List<(Resource.Type Type, int Count)> resources, Vector3 source, float duration, float delay, bool is3D,
        bool showMines, float? sourceScale, Vector3? start)
    {
        var scale = sourceScale ?? (is3D ? 1 / 3f : 2);
        var created = 0;
        foreach (var (type, count) in resources)
        {
            if (count <= 0 || FloatingItem.Instantiate<ReducedItem>(is3D) is not { } item)
                continue;
            (item.sourceScale, item.finalScale) = (scale * 1.5f, scale * 0.2f);
            (item.showMines, item.start) = (showMines, start);
            item.Create(type, count, source, duration, delay + created++ * duration / 3);
        }
    }

    static void UpdateCounters(List<(Resource.Type Type, int Count)> spent)
    {
        var player = Player.instance!;
        player.UpdateResourceGUI(false);
        if (spent.Exists(item => item is { Type: Resource.Type.money, Count: > 0 }))
            player.UpdateMoneyGUI(true);
        if (spent.Exists(item => item is { Type: Resource.Type.gem, Count: > 0 }))
            player.UpdateGemGUI(true);
    }

    static Vector3 OnScreen(Vector3 source, bool is3D) =>
        is3D && WorldCamera.Main is { } camera ? new(camera.View.ToScreen(source), 0) : source;
}
