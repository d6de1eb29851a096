namespace Pellorin.Map;

/// <summary>Flies round and round, and looks where it flies.</summary>
public sealed class Gull : Component
{
    const float SecondsRound = 16;

    /// <summary>Above the foot of what it circles.</summary>
    const float Height = 0.75f;

    /// <summary>The ring, as one sees it from the side.</summary>
    const float Width = 0.8f, Depth = 0.25f;

    /// <summary>The higher, the sooner it has turned around.</summary>
    const float Agility = 4;

    public required FixedSkeletonAnimation skeletonAnimation { get; init; }

    protected override void OnStarted()
    {
        skeletonAnimation.SetAnimation("idle", true);
        App.Tweens.Value(SceneObject, 0, MathF.Tau, Fly, SecondsRound, Ease.Linear, loop: Loop.Restart);
    }

    void Fly(float angle)
    {
        var (up, right) = MathF.SinCos(angle);
        Transform.LocalPosition = new Vector3(0, Height, 0) + WorldView.Right * (right * Width) + WorldView.Up * (up * Depth);
        skeletonAnimation.Skeleton?.ScaleX = Math.Clamp(up * Agility, -1, 1);
    }
}
