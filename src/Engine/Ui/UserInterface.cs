using System.Numerics;

namespace Pellorin.Engine;

/// <summary>All canvases on the screen: who is hit by a touch, and in which order they are drawn.</summary>
public sealed class UserInterface
{
    /// <summary>Until people have seen what is new, and have kept back a press that was on its way. By then a double click is over, too.</summary>
    public const float SecondsToSee = 0.4f;

    /// <summary>Who presses on faster than this does not look.</summary>
    const float SecondsOfHammering = 0.3f;

    readonly List<Canvas> canvases = [];
    readonly List<Finger> fingers = [];
    readonly List<Control> moving = [];
    (int Width, int Height) screen;

    /// <summary>How long a second press is late after what has changed since the last frame, and whether that came unasked.</summary>
    float lateSeconds;
    bool isUnasked;

    double samePlaceUntil = double.NegativeInfinity, anywhereUntil = double.NegativeInfinity;

    /// <summary>The text that takes what is typed.</summary>
    public TextInput? Focus
    {
        get => field.Alive();
        internal set
        {
            if (field == value)
                return;
            var old = field;
            field = value;
            old?.End();
        }
    }

    /// <summary>
    /// Something changes. Who presses before he has seen it means what was there before, and nobody gets that press: where the last
    /// one was, and for a moment anywhere if it was no press that changed it. Each click does this by itself; it is called for what
    /// comes later than the click, after a tap on the city, or unasked.
    /// </summary>
    /// <param name="comesIn">Seconds until the change is on the screen.</param>
    public void IgnoreLatePresses(float comesIn = 0)
    {
        lateSeconds = Math.Max(lateSeconds, comesIn + SecondsToSee);
        isUnasked |= App.Input is { Touches.Count: 0, KeysDown.Count: 0 };
    }

    /// <summary>Whether the press of this frame is one that nobody gets.</summary>
    public bool IsPressLate => fingers.Exists(static finger => finger.IsLate);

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

    /// <summary>Whether a press is meant for what was there before. Then the next one is, too, if it follows at once.</summary>
    /// <param name="isSecond">It comes where the last one was.</param>
    /// <param name="isHarmless">What lies there now is: <see cref="Button.IsHarmless"/>.</param>
    internal bool IsLate(bool isSecond, bool isHarmless)
    {
        var isLate = App.Time < anywhereUntil || isSecond && App.Time < samePlaceUntil;
        if (isLate && !isHarmless)
            samePlaceUntil = Math.Max(samePlaceUntil, App.Time + SecondsOfHammering);
        return isLate;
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
        // counts from now on: the last frame has drawn the change, and may have taken long for it
        samePlaceUntil = Math.Max(samePlaceUntil, App.Time + lateSeconds);
        if (isUnasked)
            anywhereUntil = App.Time + SecondsToSee;
        (lateSeconds, isUnasked) = (0, false);
        // before a press ends the writing: in a long frame it comes with the last letters
        var isWriting = Focus != null;
        if (isWriting)
            Write(input);
        foreach (var touch in input.Touches)
            FingerOf(touch.FingerId).Follow(touch);
        FingerOf(0).Hover(input.Pointer, input.Wheel);
        if (!isWriting)
            Write(input);
        moving.RemoveAll(static control => !control.Shrink(App.DeltaTime));
    }

    void Write(InputState input)
    {
        Focus?.Type(input);
        Focus?.Compose(input.Composed); // perhaps in the next text already
    }

    internal void Animate(Control control)
    {
        if (!moving.Contains(control))
            moving.Add(control);
    }

    internal void Draw(Painter painter)
    {
        // by index: what is drawn may be the game's own code, and open another canvas
        for (var i = 0; i < canvases.Count; i++)
        {
            try
            {
                CanvasPainter.Draw(canvases[i], painter);
            }
            catch (Exception error)
            {
                Log.Error(error, canvases[i]);
            }
        }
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
