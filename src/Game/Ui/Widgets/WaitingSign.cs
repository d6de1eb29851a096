namespace Pellorin.Ui;

/// <summary>A pulsing icon that is shown while an operation is in progress.</summary>
public sealed class WaitingSign : Component
{
    public static SceneObject Build(float size) => new("Waiting", new Box(size, size) { IgnoresLayout = true }, active: false)
    {
        new WaitingSign(),
        Kit.Picture("waiting"),
    };

    protected override void OnActivated()
    {
        Transform.LocalScale = Vector3.One;
        App.Tweens.Scale(SceneObject, new(0.8f, 0.8f, 1), 0.4f, Ease.InOutSine, loop: Loop.PingPong);
    }

    protected override void OnDeactivated() => App.Tweens.Stop(SceneObject);
}
