namespace Pellorin.Buildings;

/// <summary>What a finger carries from a factory's screen over the city. There is one of each kind.</summary>
public abstract class BaseProductDraggable : DravelObject
{
    public delegate void UsedHandler(BaseProductDraggable sender);

    public delegate void RemoveHandler(BaseProductDraggable sender);

    /// <summary>Seconds between two sounds of the same work.</summary>
    protected const float SoundPause = 0.15f;

    readonly Picture _icon = new() { PreservesAspect = true, CatchesTouches = false };

    /// <summary>It has done something with a factory.</summary>
    public event UsedHandler? Used;

    /// <summary>The drag has ended, for whatever reason.</summary>
    public event RemoveHandler? Removed;

    /// <summary>The one whose screen it comes from.</summary>
    public Factory2? factory { get; private set; }

    public virtual Product? product
    {
        get;
        set
        {
            field = value;
            _icon.Sprite = Kit.Sprite(IconOf(value!));
        }
    }

    public static SceneObject Build(BaseProductDraggable draggable)
    {
        var (count, frame) = ProductDraggableTooltipTrigger.BuildCount();
        return new(draggable.GetType().Name, new Box(110, 110), active: false)
        {
            draggable,
            new CanvasGroup { CatchesTouches = false }, // or a mere tap would never end on the row
            new ProductDraggableTooltipTrigger(draggable, count, frame),
            new SceneObject("Icon", Box.Fill()) { draggable._icon },
            frame,
        };
    }

    /// <summary>Takes the product up.</summary>
    public virtual void Init(Factory2 factory, Product product)
    {
        if (SceneObject.Active)
            Remove();
        this.factory = factory;
        this.product = product;
        Transform.Position = new(FingerPosition, 0); // first, since its card asks where it is
        SceneObject.Active = true;
        SceneObject.SiblingIndex = int.MaxValue;
        Transform.LocalScale = new(0.6f, 0.6f, 1);
        App.Tweens.Scale(SceneObject, Vector3.One, 0.2f, Ease.OutBack);
        _cameraPan.lockForProductDrag = true;
        _inputManager.Ended += InputManager_EndedHandler;
        _inputManager.Moved += InputManager_MovedHandler;
        _soundManager.Play("draggable-pick", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: true);
    }

    /// <summary>Lets it go.</summary>
    public virtual void Remove()
    {
        CameraPan.instance?.lockForProductDrag = false;
        if (InputManager.instance is { } input)
        {
            input.Ended -= InputManager_EndedHandler;
            input.Moved -= InputManager_MovedHandler;
        }
        Removed.Raise(handler => handler(this));
        App.Tweens.Stop(SceneObject);
        SceneObject.Active = false;
    }

    /// <summary>Shows what a production takes fall into its factory.</summary>
    public void ReducedAnimation(Product product, Vector3 place)
    {
        Requirements spent = [.. product.requirements.Where(need => need.name != nameof(Resource.Type.money))];
        if (spent.Count == 0)
            spent.Add(new(product.name, 1));
        GUIAnimator.ReduceOneByOne(spent, place, 1, is3D: true);
        PlayForEach(PlayProduceSFX, spent.Sum(need => need.count * _player.GetResourceMultiplier(need)), SoundPause);
    }

    public void PlayProduceSFX() => PlaySFX(factory?.assetRules?.produceSFX);

    /// <summary>Plays a sound of the city.</summary>
    internal static void PlaySFX(string? sound) =>
        _soundManager.Play(sound, ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: true, normalize: true);

    /// <summary>Lets a sound be heard for each item, from now on. The drag or the screen may be over by then.</summary>
    internal static void PlayForEach(Action sound, int items, float pause)
    {
        for (var i = 0; i < items; i++)
            _soundManager.Delay(sound, i * pause);
    }

    /// <summary>Buttons hear of a touch before the input manager does.</summary>
    protected static Vector2 FingerPosition => App.Input.Touches is [var touch, ..] ? touch.Position : App.Input.Pointer;

    protected virtual string IconOf(Product product) => product.name;

    protected void DispatchUsed() => Used.Raise(handler => handler(this));

    protected virtual void InputManager_MovedHandler(InputManager sender, InputEvent.TouchEventArgs touch) =>
        Transform.Position = new(touch.inputPosition, 0);

    protected virtual void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch) => Remove();
}
