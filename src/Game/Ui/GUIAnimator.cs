namespace Pellorin.Ui;

/// <summary>Animates the icons of items that the player receives or spends.</summary>
/// <remarks>
/// Received items fly to their counter, and spent items drop into the building or button that uses them. The animations change no data.
/// Update the player first. The counters change when received items arrive, and at once when items are spent. A source is a screen position
/// in pixels, such as a button's <see cref="Transform.Position"/>, or with is3D a position in the city. All times are in seconds.
/// </remarks>
public static class GUIAnimator
{
    /// <summary>The largest amount of items that is animated as separate icons instead of a single icon with the amount.</summary>
    const int oneByOneLimit = 9;

    const float oneByOneDelay = 0.15f;

    const int gemsInBurst = 20;

    static readonly List<ExplodeItem> explodItem = [];

    /// <summary>
    /// Animates a reward: its icon grows from the given position to the middle of the screen, and then flies to the on-screen counter for
    /// this item type, such as the gem counter.
    /// </summary>
    public static void Reward(Requirement reward, Vector3 source, float duration, float delay = 0, bool is3D = false) =>
        Reward(reward.product.type, reward.count, source, duration, delay, is3D);

    /// <summary>
    /// Animates a reward: its icon grows from the given position to the middle of the screen, and then flies to the on-screen counter for
    /// this item type, such as the gem counter.
    /// </summary>
    public static void Reward(Resource.Type type, int quantity, Vector3 source, float duration, float delay = 0, bool is3D = false) =>
        FloatingItem.Instantiate<RewardItem>()?.Create(type, quantity, OnScreen(source, is3D), duration, delay);

    /// <summary>
    /// Animates received items as a single icon that flies from the given position to the on-screen counter for this item type, such as the
    /// gem counter.
    /// </summary>
    /// <remarks>Without a destination, the icon rises and fades instead.</remarks>
    public static void Achieve(Requirement requirement, Vector3 source, float duration, float delay = 0, bool is3D = false,
        bool hasDestination = true) =>
        Achieve(requirement.product.type, requirement.count, source, duration, delay, is3D, hasDestination);

    /// <summary>
    /// Animates received items as a single icon that flies from the given position to the on-screen counter for this item type, such as the
    /// gem counter.
    /// </summary>
    /// <remarks>Without a destination, the icon rises and fades instead.</remarks>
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

    /// <summary>
    /// Animates received items as separate icons that fly, one after the other, from the given position to the on-screen counter for this
    /// item type.
    /// </summary>
    /// <remarks>An amount above <see cref="oneByOneLimit"/> flies as a single icon.</remarks>
    public static void AchieveOneByOne(Requirement requirement, Vector3 source, float duration, float delay = 0, bool is3D = false,
        bool hasDestination = true) =>
        AchieveOneByOne(requirement.product.type, requirement.count, source, duration, delay, is3D, hasDestination);

    /// <summary>
    /// Animates received items as separate icons that fly, one after the other, from the given position to the on-screen counter for this
    /// item type.
    /// </summary>
    /// <remarks>An amount above <see cref="oneByOneLimit"/> flies as a single icon.</remarks>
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
    /// Animates the icons of spent items, which drop one after the other into the position <paramref name="source"/>, such as the building
    /// that the player has paid for.
    /// </summary>
    /// <remarks>
    /// Each item has its own icon. If there are more than <see cref="oneByOneLimit"/> items of a type, each type has a single icon.
    /// </remarks>
    /// <param name="source">The default on the screen is its middle.</param>
    /// <param name="duration">The duration of each fall.</param>
    /// <param name="delay">The delay before the first item.</param>
    /// <param name="is3D">Whether the items drop into the city instead of on the screen.</param>
    /// <param name="preventGUIUpdating">Whether the caller updates the counters itself.</param>
    /// <param name="showMines">Whether the amounts have a minus sign.</param>
    /// <param name="sourceScale">The scale of the icons, or null for the usual size.</param>
    /// <param name="start">The position from which the items fall, or null for a position above their destination.</param>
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

    /// <summary>Removes the icons of spent items that are still dropping into a page.</summary>
    /// <remarks>Must be called when the page closes. Otherwise the icons would hang over the city.</remarks>
    public static void RemoveReduced()
    {
        foreach (var item in GUIUtils.canvas?.SceneObject.GetAllInChildren<ReducedItem>().ToList() ?? [])
            item.Remove();
    }

    /// <summary>Creates a group of gem icons that will burst out of the given position and fly to the gem counter.</summary>
    /// <remarks>The icons have no number. <see cref="StartExplodeAnimation"/> starts the animation.</remarks>
    public static void CreateGem(Vector3 source, float duration, float delay = 0, bool is3D = false) =>
        CreateGems(Resource.Type.gem, 1, source, duration, delay, is3D);

    /// <summary>
    /// Creates a group of item icons that will burst out of the given position and fly to the on-screen counter for this item type, such as
    /// the gem counter.
    /// </summary>
    /// <remarks><see cref="StartExplodeAnimation"/> starts the animation.</remarks>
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
