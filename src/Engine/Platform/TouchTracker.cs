using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Converts the system's press, move and release events into the list of touches that the game reads in each frame.</summary>
/// <remarks>
/// A touch changes its phase once per frame at most. So a click that starts and ends between two frames still appears as a press and a
/// release, and a flick as a press where it started, a movement and a release. The system may identify a finger by any number; the game
/// numbers its touches from 0.
/// </remarks>
public sealed class TouchTracker
{
    readonly List<Finger> fingers = [];

    /// <summary>Whether a finger or the mouse button was released, but the game has not received the end of the touch yet.</summary>
    public bool HasPendingRelease => fingers.Exists(static finger => finger.End != null);

    public void Press(long source, Vector2 position)
    {
        // A second press without a release means that the release event of the first press was lost.
        if (Held(source) is { } lost)
            lost.End = TouchPhase.Canceled;
        fingers.Add(new(source, fingers.Find(finger => finger.Source == source)?.Id ?? FreeId(), position));
    }

    public void Move(long source, Vector2 position)
    {
        if (Held(source) is { } finger)
            finger.Move(position);
    }

    public void Release(long source)
    {
        if (Held(source) is { } finger)
            finger.End = TouchPhase.Ended;
    }

    /// <summary>Cancels all touches, for example because the window has lost the focus and no longer receives their events.</summary>
    public void ReleaseAll()
    {
        foreach (var finger in fingers)
            finger.End ??= TouchPhase.Canceled;
    }

    /// <summary>Replaces the content of the given list with the touches of the next frame.</summary>
    public void Fill(List<Touch> touches)
    {
        touches.Clear();
        for (var i = 0; i < fingers.Count; i++)
        {
            var finger = fingers[i];
            if (touches.Exists(touch => touch.FingerId == finger.Id))
                // The same finger has pressed again between two frames. Its second touch starts when the first one has ended.
                continue;
            touches.Add(finger.Next());
        }
        fingers.RemoveAll(finger => finger.IsOver);
    }

    Finger? Held(long source) => fingers.Find(finger => finger.Source == source && finger.End is null);

    int FreeId() => Enumerable.Range(0, fingers.Count + 1).First(id => !fingers.Exists(finger => finger.Id == id));

    sealed class Finger(long source, int id, Vector2 position)
    {
        readonly Vector2 start = position;
        readonly List<Vector2> way = [];
        Vector2 position = position;
        Vector2? told;

        public long Source => source;
        public int Id => id;
        public TouchPhase? End { get; set; }
        public bool IsOver { get; private set; }

        public void Move(Vector2 to) => way.Add(position = to);

        public Touch Next()
        {
            if (told is not { } last)
            {
                told = start;
                return new(id, TouchPhase.Began, start, default);
            }
            told = position;
            var phase = last != position ? TouchPhase.Moved : End ?? TouchPhase.Stationary;
            IsOver = phase is TouchPhase.Ended or TouchPhase.Canceled;
            var touch = new Touch(id, phase, position, position - last) { PassedPositions = [.. way] };
            way.Clear();
            return touch;
        }
    }
}
