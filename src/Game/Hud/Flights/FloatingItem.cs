namespace Pellorin.Hud;

/// <summary>
/// An icon, with its amount if that is more than one, which shows what the player wins or spends. Its kinds differ in how they
/// move. Each is used again and again: <see cref="Instantiate"/>, set what its kind offers, then <see cref="Create"/>.
/// </summary>
public abstract partial class FloatingItem : DravelObject
{
    /// <summary>Reward tokens show the building that they stand for, whose number is so much higher.</summary>
    const int fromTokenToBuilding = 1000;

    static SceneObject? poolContainer;

    protected Resource.Type type { get; private set; }

    /// <summary>Where it goes, in the world of its layer.</summary>
    protected Vector3 destination { get; set; }

    protected float duration { get; private set; }

    /// <summary>It lies in the city, not on the screen.</summary>
    protected bool is3D { get; private init; }

    /// <summary>An idle item or a new one, on its layer but not to be seen yet. Null before the city's scene is there.</summary>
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

    /// <summary>Sends it on its way.</summary>
    /// <param name="type">What it shows.</param>
    /// <param name="quantity">Shown from 2 on.</param>
    /// <param name="source">A point of the screen in pixels, or of the city.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="delay">Seconds before it starts.</param>
    public void Create(Resource.Type type, int quantity, Vector3 source, float duration, float delay)
    {
        (this.type, this.duration) = (type, duration);
        destination = GUIUtils.GetDestination(type);
        Transform.Position = source;
        Show();
        SetAlpha(1);
        var amount = type == Resource.Type.caravansaryBoostHours ? Kit.Times(type, quantity) : Kit.Number(quantity);
        label = quantity > 1 ? PersianFixer.ForLabel(Sign + amount, _localization.isRTL) : "";
        Begin(delay);
    }

    /// <summary>Ends all that it does and gives it back.</summary>
    public void Remove()
    {
        App.Tweens.Stop(SceneObject);
        CancelDelays();
        SceneObject.SetParent(poolContainer);
    }

    /// <summary>The item stands at its source with all that it shows. Its size is the kind's to say.</summary>
    protected abstract void Begin(float delay);

    /// <summary>Before the amount.</summary>
    protected virtual string Sign => "+";

    protected void SetScale(float scale) => Transform.LocalScale = new(scale, scale, 1);

    protected void ScaleTo(float scale, float seconds, Ease ease = Ease.OutExpo, float delay = 0, Action? onEnd = null) =>
        App.Tweens.Scale(SceneObject, new(scale, scale, 1), seconds, ease, delay, onEnd);

    /// <summary>Goes a share of the way to the destination along one axis.</summary>
    protected void Approach(int axis, float share, float seconds, Ease ease = Ease.OutExpo, float delay = 0, Action? onEnd = null)
    {
        var here = Transform.LocalPosition[axis];
        var there = Transform.Parent!.FromWorld(destination)[axis];
        App.Tweens.MoveAxis(SceneObject, axis, here + (there - here) * share, seconds, ease, delay, onEnd);
    }

    /// <summary>Shrinks into the counter, in a curve.</summary>
    protected void Land(float delay, Action onEnd)
    {
        ScaleTo(0.2f, duration / 2, Ease.InSine, delay, onEnd);
        Approach(1, 1, duration / 2, Ease.InSine, delay);
        Approach(0, 1, duration / 2, Ease.OutSine, delay);
    }

    protected static void PlaySound(string name, float volume) =>
        SoundManager.instance?.Play(name, ResourceManager.AudioType.others, volume, stopOtherSounds: false, normalize: true);
}
