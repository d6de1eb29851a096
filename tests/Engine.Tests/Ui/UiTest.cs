using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Base class for tests with one canvas on a screen of 1280 x 720 pixels, and with simulated touches.</summary>
public abstract class UiTest : TestApp
{
    protected UiTest()
    {
        Canvas = new("Canvas", new Box()) { new Canvas() };
        Scene.Add(Canvas);
    }

    protected SceneObject Canvas { get; }

    protected static void Touch(TouchPhase phase, float x, float y, int finger = 0)
    {
        if (finger == 0)
            App.Input.Pointer = new(x, y);
        App.Input.Touches.Add(new(finger, phase, new(x, y), Vector2.Zero));
        App.Frame();
    }

    protected static void Click(float x, float y)
    {
        Touch(TouchPhase.Began, x, y);
        Touch(TouchPhase.Ended, x, y);
    }

    /// <summary>Presses at one position, moves to another one in steps, and releases.</summary>
    protected static void Drag(Vector2 from, Vector2 to, int steps = 5)
    {
        Touch(TouchPhase.Began, from.X, from.Y);
        for (var i = 1; i <= steps; i++)
        {
            var at = Vector2.Lerp(from, to, i / (float)steps);
            Touch(TouchPhase.Moved, at.X, at.Y);
        }
        Touch(TouchPhase.Ended, to.X, to.Y);
    }

    /// <summary>Returns the left edge, the bottom edge, the width and the height of an object on the screen.</summary>
    protected static (float, float, float, float) Area(SceneObject o)
    {
        var area = ((Box)o.Transform).WorldRectangle;
        return (Round(area.Left), Round(area.Bottom), Round(area.Right - area.Left), Round(area.Top - area.Bottom));

        static float Round(float length) => MathF.Round(length, 2);
    }
}
