/*
 * Turns factory states into animation names and plays them in pairs on the animator: Play starts
 * the first state of a pair once through GoToState, then queues the second, which loops.
 */
namespace Pellorin.Tutorial;

/// <summary>A popup with an animation that shows how a factory works, from the ingredients to the finished product.</summary>
public sealed class EggAnimationPopup : TrainingAnimationPopup
{
    static readonly FactoryProduct.State[] produce = [FactoryProduct.State.free, FactoryProduct.State.busy];
    static readonly FactoryProduct.State[] collect = [FactoryProduct.State.storageReady, FactoryProduct.State.storageFree];

    EggAnimationPopup() : base("egg")
    {
    }

    public static SceneObject Build() => Build(new EggAnimationPopup());

    public void GoToState(FactoryProduct.State state) => animator.State?.Set(0, NameOf(state), loop: false);

    protected override void Play(animationState state)
    {
        var (first, second) = state == animationState.produce ? (produce[0], produce[1]) : (collect[0], collect[1]);
        GoToState(first);
        animator.State?.Queue(0, NameOf(second), loop: true);
    }

    /// <summary>
    /// Apart from the two states that share "idle", the enum member's own name is the animation
    /// name: busy plays "busy", so renaming a member would break the lookup.
    /// </summary>
    static string NameOf(FactoryProduct.State state) =>
        state is FactoryProduct.State.wait or FactoryProduct.State.ready ? "idle" : state.ToString();
}
