using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>Shows a factory, whether it works, and on what. From far away it moves in larger steps.</summary>
public class FactoryDecorator : BodyDecorator
{
    /// <summary>The steps in frames at each 1.25 of the zoom, from near to far. Beyond, the few frames that are seen do no harm.</summary>
    static readonly int[] singleSteps = [1, 1, 2, 2, 3, 4, 5], queuedSteps = [1, 1, 1, 2, 2, 3, 4];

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
            skeletonAnimation.AnimationFrameSkipRatioCalculator = factory.maxStorage == 1 ? SkipRatioForSingleFactory : SkipRatioForQueuedFactory;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        factory?.WorkingStateChange -= Factory_WorkingStateChangeHandler;
    }

    protected override void ResetAnimation()
    {
        var isBusy = factory is { state: State.normal, workingState: FactoryProduct.State.busy };
        if (isBusy && factory!.producer is { } producer)
            ChangeSkin(producer.name);
        if (!isBusy || skeletonAnimation?.AnimationName != "eating") // it works when it has eaten
            Loop(isBusy ? "busy" : "idle");
    }

    /// <summary>Goes on with what it does already.</summary>
    protected void Loop(string animation)
    {
        if (skeletonAnimation?.State is { } state && skeletonAnimation.AnimationName != animation)
            state.Set(0, animation, loop: true).MixDuration = 0;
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
        if (skeletonAnimation is not { State: { } state, Skeleton: { } skeleton } || factory?.producer?.requirements.FirstOrDefault() is not { } food)
            return;
        state.Set(0, "eating", loop: false).MixDuration = 0;
        state.Queue(0, "busy", loop: true);
        (meal ??= AnimalMeal.Make(SceneObject)).Serve(food.name, skeletonAnimation.Order + 1, skeleton.ScaleX < 0);
    }
}
