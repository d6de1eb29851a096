namespace Pellorin.Buildings;

/// <summary>A seed, food or a harvesting tool that the player drags over fields or animals to sow, feed or harvest them.</summary>
/// <remarks>Each field or animal that the drag passes is used once.</remarks>
public sealed class SingleProductDraggable : BaseProductDraggable
{
    /// <summary>The distance between the points at which a drag looks for a field or an animal, in design units.</summary>
    /// <remarks>It is less than half of the smallest field at any zoom, so that a fast drag skips no field.</remarks>
    const float Step = 16;

    readonly HashSet<int> _usedFactories = [];

    FactoryProduct.State workingState;
    bool startOperation;

    /// <summary>Whether the drag has passed a field or an animal on which the dragged item could be used.</summary>
    /// <remarks>If the drag has not reached the factory whose screen it started from, the player is told to begin there.</remarks>
    bool hasPassedWaitingFactory;

    Vector2 last;

    public override void Init(Factory2 factory, Product product)
    {
        workingState = factory.workingState;
        startOperation = hasPassedWaitingFactory = false;
        _usedFactories.Clear();
        base.Init(factory, product);
        // In a long frame the pointer may have passed the first field already, so the drag starts where the touch was before this frame.
        last = App.Input.Touches is [var touch, ..] ? touch.Position - touch.Movement : PointerPosition;
    }

    /// <summary>
    /// Whether the player can use the dragged item on the given factory too, for example sow the same seed on another field.
    /// </summary>
    /// <remarks>A harvest applies to all fields and animals. Seeds and food apply only to factories of the same type.</remarks>
    public bool IsSameFactory(Factory2 targetFactory) =>
        targetFactory.type == factory!.type
        || targetFactory.workingState == FactoryProduct.State.ready && IsFieldOrAnimal(targetFactory) && IsFieldOrAnimal(factory);

    public void PlayCollectSFX() => PlaySFX(factory?.assetRules?.collectSFX);

    protected override string GetIconName(Product product) =>
        factory is { workingState: FactoryProduct.State.wait, isAnimal: true } && product.requirements is [var food, ..]
            ? food.name : product.name + "Req";

    protected override void InputManager_MovedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        base.InputManager_MovedHandler(sender, touch);
        // Every position of the touch since the last frame is checked, so that a fast movement skips no factory.
        var (way, step) = (App.Input.Touches[0].PassedPositions, Step * GUIUtils.canvas!.ScaleFactor);
        foreach (var place in way)
            if (place == way[^1] || Vector2.Distance(last, place) > step)
                UseAlongPath(place, step);
    }

    protected override void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (hasPassedWaitingFactory && !startOperation)
            LogManager.Alert("begin_there_alert");
        base.InputManager_EndedHandler(sender, touch);
    }

    static bool IsFieldOrAnimal(Factory2 factory) => factory.assetRules is { menuType: MenuTabs.Food or MenuTabs.Animals };

    void UseAlongPath(Vector2 to, float step)
    {
        var from = last;
        last = to;
        var steps = (int)(Vector2.Distance(from, to) / step) + 1;
        for (var i = 1; i <= steps && SceneObject.Active; i++)
            if (Touched.FactoryAt(Vector2.Lerp(from, to, (float)i / steps), IsSameFactory) is { } passed)
                UseOn(passed);
    }

    void UseOn(Factory2 passed)
    {
        passed.FinishIfDue();
        if (!IsSameFactory(passed))
            return;
        startOperation |= passed == factory;
        hasPassedWaitingFactory |= passed.workingState == workingState;
        if (!startOperation || passed.state != Building.State.normal || passed.workingState != workingState
            || !_usedFactories.Add(passed.id))
            return;
        DispatchUsed();
        App.Tweens.StopPunches(SceneObject);
        App.Tweens.PunchScale(SceneObject, new(0.25f, 0.25f, 0), 0.3f);
        if (workingState == FactoryProduct.State.wait)
            Sow(passed);
        else if (workingState == FactoryProduct.State.ready)
            Harvest(passed);
    }

    void Sow(Factory2 passed)
    {
        if (!passed.Produce(product!))
        {
            Remove();
            return;
        }
        ReducedAnimation(product!, passed.Transform.Position);
    }

    void Harvest(Factory2 passed)
    {
        var (harvest, xp) = (passed.storage[0].product!, _player.xp);
        var count = passed.Collect(0);
        if (count <= 0)
            return;
        PlayOncePerItem(PlayCollectSFX, count * _player.GetResourceMultiplier(harvest.type), SoundPause);
        GUIAnimator.AchieveOneByOne(harvest.type, count, Transform.Position, 1.5f);
        GUIAnimator.AchieveOneByOne(Resource.Type.xp, _player.xp - xp, Transform.Position, 1.5f);
    }
}
