using System.Numerics;

namespace Pellorin.Engine;

/// <summary>All canvases on the screen: who is hit by a touch, and in which order they are drawn.</summary>
public sealed class UserInterface
{
    readonly List<Canvas> canvases = [];
    readonly List<Finger> fingers = [];
    (int Width, int Height) screen;

    /// <summary>Whether a point of the screen lies over something that catches touches.</summary>
    public bool IsOver(Vector2 point) => ObjectAt(point) != null;

    /// <summary>The topmost object that catches touches at a point of the screen.</summary>
    public SceneObject? ObjectAt(Vector2 point)
    {
        for (var i = canvases.Count - 1; i >= 0; i--)
            if (HitTest.Find(canvases[i], point) is { } hit)
                return hit;
        return null;
    }

    internal void Show(Canvas canvas)
    {
        canvases.Remove(canvas);
        var place = canvases.FindIndex(other => other.Order > canvas.Order);
        canvases.Insert(place < 0 ? canvases.Count : place, canvas);
    }

    internal void Hide(Canvas canvas) => canvases.Remove(canvas);

    /// <summary>Passes on what people did since the last frame.</summary>
    internal void Answer(InputState input)
    {
        FollowScreen();
        foreach (var touch in input.Touches)
            FingerOf(touch.FingerId).Follow(touch);
        FingerOf(0).Hover(input.Pointer, input.Wheel);
    }

    void FollowScreen()
    {
        if (screen == App.Platform.Graphics.ScreenSize)
            return;
        screen = App.Platform.Graphics.ScreenSize;
        foreach (var canvas in canvases)
            canvas.Box.Changed();
    }

    Finger FingerOf(int id)
    {
        foreach (var finger in fingers)
            if (finger.Id == id)
                return finger;
        fingers.Add(new(this, id));
        return fingers[^1];
    }
}
