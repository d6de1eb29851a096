/*
 * Checks how a WorldView maps world points to pixels, and that its conversions back to the world
 * undo this mapping.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class WorldViewTests
{
    static readonly WorldView view = new(new(3, 0, -2), 3.6f, 1280, 720);

    /// <summary>
    /// The rows fit 720 / (2 * 3.6) = 100 pixels per unit. One unit along x moves 100 * cos 45° =
    /// 70.71 pixels to the right and 50 down.
    /// </summary>
    [Theory]
    [InlineData(3, 0, -2, 640, 360)]
    [InlineData(4, 0, -2, 710.71f, 310)]
    [InlineData(3, 0, -1, 710.71f, 410)]
    [InlineData(3, 1, -2, 640, 430.71f)]
    public void The_camera_looks_at_the_ground_from_a_corner(float x, float y, float z, float right, float up)
    {
        var screen = view.ToScreen(new(x, y, z));
        Assert.Equal(right, screen.X, 0.01f);
        Assert.Equal(up, screen.Y, 0.01f);
    }

    [Fact]
    public void Converting_a_screen_position_to_the_world_and_back_does_not_change_it()
    {
        foreach (var screen in new Vector2[] { new(0, 0), new(1280, 720), new(17, 600), new(-300, 900) })
        {
            AssertNear(screen, view.ToScreen(view.ToWorld(screen)));
            AssertNear(screen, view.ToScreen(view.ToGround(screen)));
            Assert.Equal(0, view.ToGround(screen).Y, 0.001f);
            var ray = view.RayAt(screen);
            AssertNear(screen, view.ToScreen(ray.Origin));
            // The far end must cover the same pixel as the origin, so the ray has to run exactly
            // along the line of sight.
            AssertNear(screen, view.ToScreen(ray.Origin + ray.Direction * Ray.Length));
        }
        // The opposite round trip needs a point at height 0, because ToGround returns points on
        // the ground.
        var tile = new Vector3(-7.25f, 0, 4.5f);
        Assert.True(Vector3.Distance(tile, view.ToGround(view.ToScreen(tile))) < 0.001f);
    }

    static void AssertNear(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.05f, $"{expected} is not {actual}");
}
