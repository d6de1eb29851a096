using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>Displays a factory with the product that it is currently making.</summary>
/// <remarks>To save time, the animation is updated less often when the camera is far away.</remarks>
public class FactoryDecorator : BodyDecorator
{
    /// <summary>
    /// How many frames pass between two updates of the animation of a field or an animal, depending on the camera's zoom.
    /// </summary>
    /// <remarks>
    /// The list has an entry for each 1.25 of the zoom, from near to far. Beyond the last value, every frame is used. The camera is that
    /// far away only for a moment, while the player leaves for another city.
    /// </remarks>
    static readonly int[] singleSteps = [1, 1, 2, 2, 3, 4, 5];

    /// <summary> How many frames pass between two updates of the animation of a laboratory, depending on the camera's zoom. </summary>
    /// <remarks>The entries are for the same zooms as in <see cref="singleSteps"/>.</remarks>
    static readonly int[] queuedSteps = [1, 1, 1, 2, 2, 3, 4];

    AnimalMeal? meal;

    protected Factory2? factory => owner as Factory2;

    protected override void OnStarted()
    {
        if (factory == null || !HasBody)
            return;
        hasSelectGlow = true;
        base.OnStarted();
        factory.WorkingStateChange += Factory_WorkingStateChangeHandler;
        if (skeletonAnimation != null)
            skeletonAnimation.AnimationFrameSkipRatioCalculator = factory.maxStorage == 1
                ? SkipRatioForSingleFactory : SkipRatioForQueuedFactory;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        factory?.WorkingStateChange -= Factory_WorkingStateChangeHandler;
    }

    protected override void ResetAnimation()
    {
        var isBusy = factory is { state: State.normal, workingState: FactoryProduct.State.busy };
        ShowProduct(isBusy ? factory!.producer : null);
        // Do not restart the animation of an animal that is eating, because it continues with "busy" by itself.
        if (!isBusy || skeletonAnimation?.AnimationName != "eating")
            Loop(isBusy ? "busy" : "idle");
    }

    /// <summary>Plays the animation with the given name in an endless loop.</summary>
    /// <remarks>If the animation is already playing, it continues without a restart.</remarks>
    protected void Loop(string animation)
    {
        if (skeletonAnimation?.State is { } state && skeletonAnimation.AnimationName != animation)
            state.Set(0, animation, loop: true).MixDuration = 0;
    }

    /// <summary>Shows the product that a laboratory is making in the glass on its roof, or the laboratory's emblem if it is idle.</summary>
    void ShowProduct(Producer? producer)
    {
        if (skeletonAnimation?.Skeleton is not { } skeleton || skeleton.FindSlot("emblem") is not { } glass)
            return;
        skeleton.SetSkin(skeleton.Skin); // Setting the skin again restores the emblem, if a product has replaced it.
        if (producer != null && !ChangeSkin(producer.name) && Kit.Sprite(producer.name) is { } product)
            glass.Replace(product);
    }

    static int SkipRatioForSingleFactory()
    {
        var far = CameraPan.instance!.myZoom / 1.25f;
        return far is >= 2 and <= 2.5f && QualityManager.Quality == GameQuality.High ? 1 : StepAt(far, singleSteps);
    }

    static int SkipRatioForQueuedFactory() => StepAt(CameraPan.instance!.myZoom / 1.25f, queuedSteps);

    static int StepAt(float far, int[] steps) => (int)far < steps.Length ? steps[(int)far] : 1;

    void Factory_WorkingStateChangeHandler(Factory2 sender, FactoryEvent.FactoryStateArgs args)
    {
        ResetAnimation();
        if (args is { oldState: FactoryProduct.State.wait, newState: FactoryProduct.State.busy } && owner.assetRules is { isAnimal: true })
            Eat();
    }

    void Eat()
    {
        if (skeletonAnimation is not { State: { } state, Skeleton: { } skeleton }
            || factory?.producer?.requirements.FirstOrDefault() is not { } food)
            return;
        state.Set(0, "eating", loop: false).MixDuration = 0;
        state.Queue(0, "busy", loop: true);
        (meal ??= AnimalMeal.Make(SceneObject)).ShowFood(food.name, skeletonAnimation.Order + 1, skeleton.ScaleX < 0);
    }
}
