namespace Pellorin.Ui;

/// <summary>Makes its object shrink and grow in an endless loop.</summary>
public sealed class FlasherTweener : Component
{
    protected override void OnStarted() =>
        App.Tweens.Scale(SceneObject, Transform.LocalScale * new Vector3(0.8f, 0.8f, 1), 0.4f, Ease.InOutSine, loop: Loop.PingPong);
}
