using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// Turns presses, moves and releases, in the order in which they happen, into the touches of each frame. A finger changes
/// its phase once a frame at most, so a click that begins and ends between two frames is still seen as both, and a flick as
/// a press where it began, a move and a release. Who presses is told by any number that the system gives; the game counts
/// from 0.
/// </summary>
public sealed class Fingers
{
    readonly List<Finger> fingers = [];

    /// <summary>Somebody has let go, and the game has not heard of it yet.</summary>
    public bool AreEnding => fingers.Exists(static finger => finger.End != null);

    public void Press(long source, Vector2 position)
    {
        // a second press without a release: the first one's end was lost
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

    /// <summary>For what the window can no longer follow, as when it loses the focus: every touch ends.</summary>
    public void ReleaseAll()
    {
        foreach (var finger in fingers)
            finger.End ??= TouchPhase.Canceled;
    }

    /// <summary>Writes the touches of the coming frame.</summary>
    public void Fill(List<Touch> touches)
    {
        touches.Clear();
        for (var i = 0; i < fingers.Count; i++)
        {
            var finger = fingers[i];
            if (touches.Exists(touch => touch.FingerId == finger.Id))
                continue; // pressed again between two frames: its turn comes when the first touch has ended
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
            var touch = new Touch(id, phase, position, position - last) { Way = [.. way] };
            way.Clear();
            return touch;
        }
    }
}
