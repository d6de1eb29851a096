namespace Pellorin.Buildings;

/// <summary>An item that the player drags from a factory's screen over the city, for example a seed to sow.</summary>
/// <remarks>The same object is used again for the next drag.</remarks>
public abstract class BaseProductDraggable : DravelObject
{
    public delegate void UsedHandler(BaseProductDraggable sender);

    public delegate void RemoveHandler(BaseProductDraggable sender);

    /// <summary>The pause between two sounds when several items are used or collected at once, in seconds.</summary>
    protected const float SoundPause = 0.15f;

    readonly Picture _icon = new() { PreservesAspect = true, CatchesTouches = false };

    /// <summary>Raised each time the dragged item is used on a factory, for example when a field is sown or harvested.</summary>
    public event UsedHandler? Used;

    /// <summary>Raised when the drag has ended for any reason.</summary>
    public event RemoveHandler? Removed;

    /// <summary>The factory from whose screen the item is dragged.</summary>
    public Factory2? factory { get; private set; }

    public virtual Product? product
    {
        get;
        set
        {
            field = value;
            _icon.Sprite = Kit.Sprite(GetIconName(value!));
        }
    }

    public static SceneObject Build(BaseProductDraggable draggable)
    {
        var (count, frame) = ProductDraggableTooltipTrigger.BuildCount();
        return new(draggable.GetType().Name, new Box(110, 110), active: false)
        {
            draggable,
            // The dragged item must not catch touches. Otherwise a mere click would end on it, and the row below would never notice the end
            // of the touch.
            new CanvasGroup { CatchesTouches = false },
            new ProductDraggableTooltipTrigger(draggable, count, frame),
            new SceneObject("Icon", Box.Fill()) { draggable._icon },
            frame,
        };
    }

    /// <summary>Starts to drag the given product from the factory's screen, with the product's icon at the pointer.</summary>
    /// <remarks>The camera is locked until the drag ends, which also happens when the celebration of a new player level starts.</remarks>
    public virtual void Init(Factory2 factory, Product product)
    {
        if (SceneObject.Active)
            Remove();
        this.factory = factory;
        this.product = product;
        // The position must be set before the object is activated, because the tooltip that then opens reads the position.
        Transform.Position = new(PointerPosition, 0);
        SceneObject.Active = true;
        SceneObject.SiblingIndex = int.MaxValue;
        Transform.LocalScale = new(0.6f, 0.6f, 1);
        App.Tweens.Scale(SceneObject, Vector3.One, 0.2f, Ease.OutBack);
        _cameraPan.lockForProductDrag = true;
        _trainingManager.OnLevelupStarts += Remove;
        _inputManager.Ended += InputManager_EndedHandler;
        _inputManager.Moved += InputManager_MovedHandler;
        _soundManager.Play("draggable-pick", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: true);
    }

    /// <summary>Ends the drag and hides the dragged item.</summary>
    /// <remarks>Also unlocks the camera and raises the Removed event.</remarks>
    public virtual void Remove()
    {
        CameraPan.instance?.lockForProductDrag = false;
        TrainingManager.instance?.OnLevelupStarts -= Remove;
        if (InputManager.instance is { } input)
        {
            input.Ended -= InputManager_EndedHandler;
            input.Moved -= InputManager_MovedHandler;
        }
        Removed.Raise(handler => handler(this));
        App.Tweens.Stop(SceneObject);
        SceneObject.Active = false;
    }

    /// <summary>Shows how the materials of the given product drop into the factory at the given world position.</summary>
    /// <remarks>
    /// Plays a sound for each item. If the product costs money or nothing, the product itself drops, for example a seed.
    /// </remarks>
    public void ReducedAnimation(Product product, Vector3 place)
    {
        var spent = product.requirements is [{ product.type: not Resource.Type.money }, ..] needs ? needs : [new(product.name, 1)];
        GUIAnimator.ReduceOneByOne(spent, place, 1, is3D: true);
        PlayOncePerItem(PlayProduceSFX, spent.Sum(need => need.count * _player.GetResourceMultiplier(need)), SoundPause);
    }

    public void PlayProduceSFX() => PlaySFX(factory?.assetRules?.produceSFX);

    /// <summary>Plays the named sound of a building or another map element, and stops the previous sound.</summary>
    internal static void PlaySFX(string? sound) =>
        _soundManager.Play(sound, ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: true, normalize: true);

    /// <summary>Plays a sound once for each of the given number of items, with the given pause in seconds between the sounds.</summary>
    /// <remarks>The sounds continue even if the drag or its screen ends.</remarks>
    internal static void PlayOncePerItem(Action sound, int items, float pause)
    {
        for (var i = 0; i < items; i++)
            _soundManager.Delay(sound, i * pause);
    }

    /// <summary>The position of the pointer in the window, in pixels.</summary>
    /// <remarks>
    /// The position is read from the input device, because buttons react to a touch before InputManager updates its own position.
    /// </remarks>
    protected static Vector2 PointerPosition => App.Input.Touches is [var touch, ..] ? touch.Position : App.Input.Pointer;

    protected virtual string GetIconName(Product product) => product.name;

    protected void DispatchUsed() => Used.Raise(handler => handler(this));

    protected virtual void InputManager_MovedHandler(InputManager sender, InputEvent.TouchEventArgs touch) =>
        Transform.Position = new(touch.inputPosition, 0);

    protected virtual void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch) => Remove();
}
