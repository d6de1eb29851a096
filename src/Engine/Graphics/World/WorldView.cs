using System.Numerics;

namespace Pellorin.Engine;

/// <summary>The part of the city that the camera shows. Converts positions between the world and the screen.</summary>
/// <remarks>
/// The ground is the plane of x and z, and y points up. The projection is parallel, and the view is from a corner above: on the screen, x
/// runs to the lower right and z to the upper right. Positions on the screen are in pixels from the bottom left corner.
/// </remarks>
/// <param name="Center">The point in the world at the center of the screen.</param>
/// <param name="Size">Half the height of the visible part, in world units.</param>
/// <param name="Width">The width of the screen in pixels.</param>
/// <param name="Height">The height of the screen in pixels.</param>
public readonly record struct WorldView(Vector3 Center, float Size, int Width, int Height)
{
    /// <summary>The number of drawing units, in which images are measured, in one unit of the game world.</summary>
    /// <remarks>A tile is 64 drawing units long.</remarks>
    public const float DrawingUnits = 256;

    const float Half = 0.70710678f;

    /// <summary>The direction in the world that points to the right on the screen.</summary>
    public static readonly Vector3 Right = new(Half, 0, Half);

    /// <summary>The direction in the world that points up on the screen.</summary>
    public static readonly Vector3 Up = new(-0.5f, Half, 0.5f);

    /// <summary>The direction in the world that points away from the viewer.</summary>
    public static readonly Vector3 Away = new(-0.5f, -Half, 0.5f);

    /// <summary>The direction along the ground that points up on the screen.</summary>
    /// <remarks>Lengths in this direction appear shorter by the factor <see cref="Slant"/>.</remarks>
    public static readonly Vector3 GroundUp = new(-Half, 0, Half);

    /// <summary>
    /// The factor by which distances along the ground appear shorter if they run up the screen, because the camera looks down at an angle.
    /// </summary>
    public const float Slant = Half;

    /// <summary>The number of screen pixels in one world unit.</summary>
    public float Scale => Height / (2 * Size);

    public Vector2 ToScreen(Vector3 point)
    {
        var offset = point - Center;
        return new Vector2(Vector3.Dot(offset, Right), Vector3.Dot(offset, Up)) * Scale + new Vector2(Width, Height) / 2;
    }

    /// <summary>
    /// Converts a position on the screen to a point in the game world that is as far from the viewer as the center of the view.
    /// </summary>
    public Vector3 ToWorld(Vector2 screen)
    {
        var offset = (screen - new Vector2(Width, Height) / 2) / Scale;
        return Center + Right * offset.X + Up * offset.Y;
    }

    /// <summary>Returns the point on the ground that is displayed at a position on the screen.</summary>
    public Vector3 ToGround(Vector2 screen)
    {
        var point = ToWorld(screen);
        return point - Away * (point.Y / Away.Y);
    }

    /// <summary>Returns the line of sight through a position on the screen, for finding the object that the user touches there.</summary>
    public Ray RayAt(Vector2 screen) => new(ToWorld(screen) - Away * (Ray.Length / 2), Away);
}

/// <summary>A straight line from the viewer into the game world, for finding the object that it hits.</summary>
/// <remarks>The center of the view is half way along the line.</remarks>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public const float Length = 100;
}
