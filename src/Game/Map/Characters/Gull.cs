namespace Pellorin.Map;

/// <summary>Lets a gull fly in circles above the lighthouse and face the direction in which it flies.</summary>
public sealed class Gull : Component
{
    const float SecondsRound = 16;

    /// <summary>The height of the gull's path above the ground, in world units.</summary>
    const float Height = 0.75f;

    /// <summary>Half of the width of the ellipse that the gull flies on the screen, in world units.</summary>
    const float Width = 0.8f;

    /// <summary>Half of the height of the ellipse that the gull flies on the screen, in world units.</summary>
    /// <remarks>The path is a circle that the player sees from the side.</remarks>
    const float Depth = 0.25f;

    /// <summary>How fast the gull turns around at the left and right ends of its path.</summary>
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
