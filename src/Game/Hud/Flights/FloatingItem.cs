namespace Pellorin.Hud;

/// <summary>An icon that flies across the screen or the city to show what the player receives or spends.</summary>
/// <remarks>
/// Each derived class moves differently. Icons are reused. Call <see cref="Instantiate"/> to get one, set the properties of its class, and
/// then call <see cref="Create"/>.
/// </remarks>
public abstract partial class FloatingItem : DravelObject
{
    /// <summary>
    /// The difference between the type number of a building and the type number of the token that pays for this building.
    /// </summary>
    /// <remarks>The icon of a token shows this building.</remarks>
    const int fromTokenToBuilding = 1000;

    static SceneObject? poolContainer;

    static FloatingItem() => Scenes.Replaced += () => poolContainer = null;

    protected Resource.Type type { get; private set; }

    /// <summary>
    /// The position to which the icon flies: in pixels for an icon on the screen, in world units for an icon in the city.
    /// </summary>
    protected Vector3 destination { get; set; }

    protected float duration { get; private set; }

    /// <summary>Whether the icon appears in the city instead of on the screen.</summary>
    protected bool is3D { get; private init; }

    /// <summary>Returns an unused or new flying icon, or null if the city has not been created yet.</summary>
    /// <remarks>The icon is still invisible.</remarks>
    /// <param name="is3D">Whether the icon appears in the city instead of on the screen.</param>
    public static T? Instantiate<T>(bool is3D = false) where T : FloatingItem
    {
        if (GUIUtils.canvas is not { } canvas || (is3D ? SceneManager.instance?.SceneObject : canvas.SceneObject) is not { } layer)
            return null;
        if (poolContainer.Alive() == null)
            canvas.SceneObject.Add(poolContainer = new("_floatings_pool_container", new Box(0, 0), active: false));
        var key = typeof(T).Name + (is3D ? "_3D" : "");
        var item = poolContainer!.Children.LastOrDefault(idle => idle.Name == key)
            ?? ResourceManager.InstantiatePrefab(key, ResourceManager.PrefabType.floatings);
        item?.Transform.LocalScale = Vector3.Zero;
        item?.SetParent(layer);
        return item?.Get<T>();
    }

    /// <summary>Shows the icon and starts its movement.</summary>
    /// <param name="quantity">The amount, which is displayed if it is greater than 1.</param>
    /// <param name="source">The start position: in pixels for an icon on the screen, in world units for an icon in the city.</param>
    /// <param name="duration">The duration of the movement, in seconds.</param>
    /// <param name="delay">The delay before the movement starts, in seconds.</param>
    public void Create(Resource.Type type, int quantity, Vector3 source, float duration, float delay)
    {
        (this.type, this.duration) = (type, duration);
        Transform.Position = source;
        Show();
        SetAlpha(1);
        label = quantity > 1 ? Sign + Kit.Number(quantity) : "";
        Begin(delay);
    }

    /// <summary>Stops all animations of the icon and returns it to the pool of unused icons.</summary>
    public void Remove()
    {
        App.Tweens.Stop(SceneObject);
        CancelDelays();
        SceneObject.SetParent(poolContainer);
    }

    /// <summary>Starts the movement of the icon after a delay in seconds.</summary>
    /// <remarks>The icon already has its image and its start position, but the derived class must set its size.</remarks>
    protected abstract void Begin(float delay);

    /// <summary>The sign in front of the displayed amount, such as "+" for received items or "-" for spent items.</summary>
    protected virtual string Sign => "+";

    protected void SetScale(float scale) => Transform.LocalScale = new(scale, scale, 1);

    protected void ScaleTo(float scale, float seconds, Ease ease = Ease.OutExpo, float delay = 0, Action? onEnd = null) =>
        App.Tweens.Scale(SceneObject, new(scale, scale, 1), seconds, ease, delay, onEnd);

    /// <summary>Moves the icon horizontally (axis 0) or vertically (axis 1) by a share of the distance to its destination.</summary>
    protected void MoveTowardsDestination(int axis, float share, float seconds, Ease ease = Ease.OutExpo, float delay = 0,
        Action? onEnd = null)
    {
        // The counter may have changed since the last movement, because a page with its own counters has opened or closed.
        destination = GUIUtils.GetDestination(type);
        var here = Transform.LocalPosition[axis];
        var there = Transform.Parent!.FromWorld(destination)[axis];
        App.Tweens.MoveAxis(SceneObject, axis, here + (there - here) * share, seconds, ease, delay, onEnd);
    }

    /// <summary>
    /// Moves the icon along a curve into the on-screen counter for its item type, and then calls <paramref name="onEnd"/>.
    /// </summary>
    /// <remarks>The icon shrinks during the movement, which takes half of the icon's duration.</remarks>
    protected void FlyIntoCounter(float delay, Action onEnd)
    {
        ScaleTo(0.2f, duration / 2, Ease.InSine, delay, onEnd);
        MoveTowardsDestination(1, 1, duration / 2, Ease.InSine, delay);
        MoveTowardsDestination(0, 1, duration / 2, Ease.OutSine, delay);
    }

    protected static void PlaySound(string name, float volume) =>
        SoundManager.instance?.Play(name, ResourceManager.AudioType.others, volume, stopOtherSounds: false, normalize: true);
}
