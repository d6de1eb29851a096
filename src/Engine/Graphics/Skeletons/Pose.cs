using System.Numerics;

namespace Pellorin.Engine;

/// <summary>How an animation currently changes one part of a skeleton, compared to its original drawing.</summary>
/// <remarks>The movement is in drawing units with y upwards, the rotation in degrees counterclockwise.</remarks>
struct Pose
{
    public static readonly Pose AsDrawn = new() { Scale = Vector2.One, Color = Color.White };

    public Vector2 Move;
    public Vector2 Scale;
    public float Turn;
    public Color Color;

    public static Pose Mix(in Pose from, in Pose to, float share) => new()
    {
        Move = Vector2.Lerp(from.Move, to.Move, share),
        Scale = Vector2.Lerp(from.Scale, to.Scale, share),
        Turn = from.Turn + (to.Turn - from.Turn) * share,
        Color = Color.Mix(from.Color, to.Color, share),
    };
}
