using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// How the city is seen. The ground is the world's x/z plane, y goes up, and the view is parallel, from a corner above:
/// x runs to the lower right, z to the upper right. All ways between world and screen go through here. Screen points are
/// pixels from the bottom left.
/// </summary>
/// <param name="Center">The world's point in the middle of the screen.</param>
/// <param name="Size">Half the height of the view, in world units.</param>
/// <param name="Width">The screen's width in pixels.</param>
/// <param name="Height">The screen's height in pixels.</param>
public readonly record struct WorldView(Vector3 Center, float Size, int Width, int Height)
{
    /// <summary>Drawings of the world have so many units for one of the world's: 64 for a tile.</summary>
    public const float DrawingUnits = 256;

    const float Half = 0.70710678f;

    /// <summary>The world's directions that run right and up on the screen, and away from the viewer.</summary>
    public static readonly Vector3 Right = new(Half, 0, Half);
    public static readonly Vector3 Up = new(-0.5f, Half, 0.5f);
    public static readonly Vector3 Away = new(-0.5f, -Half, 0.5f);

    /// <summary>The direction on the ground that runs up on the screen, shortened by the slant of the view.</summary>
    public static readonly Vector3 GroundUp = new(-Half, 0, Half);

    /// <summary>A length on the ground that runs up on the screen shows so much shorter.</summary>
    public const float Slant = Half;

    /// <summary>The pixels of a world unit.</summary>
    public float Scale => Height / (2 * Size);

    public Vector2 ToScreen(Vector3 point)
    {
        var offset = point - Center;
        return new Vector2(Vector3.Dot(offset, Right), Vector3.Dot(offset, Up)) * Scale + new Vector2(Width, Height) / 2;
    }

    /// <summary>The world's point under a screen point, as far away as the view's middle.</summary>
    public Vector3 ToWorld(Vector2 screen)
    {
        var offset = (screen - new Vector2(Width, Height) / 2) / Scale;
        return Center + Right * offset.X + Up * offset.Y;
    }

    /// <summary>The point of the ground under a screen point.</summary>
    public Vector3 ToGround(Vector2 screen)
    {
        var point = ToWorld(screen);
        return point - Away * (point.Y / Away.Y);
    }

    /// <summary>The line of sight through a screen point.</summary>
    public Ray RayAt(Vector2 screen) => new(ToWorld(screen) - Away * (Ray.Length / 2), Away);
}

/// <summary>A line of sight of a hundred units, with the view's middle half way.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public const float Length = 100;
}
