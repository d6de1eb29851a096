namespace Pellorin.Map;

/// <summary>Flies round and round, and looks where it flies.</summary>
public sealed class Gull : Component
{
    const float SecondsRound = 16;

    public required FixedSkeletonAnimation skeletonAnimation { get; init; }

    protected override void OnStarted()
    {
        skeletonAnimation.SetAnimation("idle", true);
        App.Tweens.Value(SceneObject, 0, MathF.Tau, Fly, SecondsRound, Ease.Linear, loop: Loop.Restart);
    }

    void Fly(float angle)
    {
        var (up, right) = MathF.SinCos(angle);
        Transform.LocalPosition = new Vector3(0, 0.75f, 0) + WorldView.Right * right * 0.8f + WorldView.Up * up * 0.25f;
        skeletonAnimation.Skeleton?.ScaleX = up > 0 ? 1 : -1;
    }
}
