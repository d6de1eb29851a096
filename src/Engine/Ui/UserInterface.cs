using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Draws all visible canvases in their order, and sends touches and typed text to the objects that they are meant for.</summary>
public sealed class UserInterface
{
    /// <summary>The time in seconds that a user needs to react to a change on the screen.</summary>
    /// <remarks>Until then, the user may press a button that is no longer there. A double click takes less time.</remarks>
    public const float ReactionSeconds = 0.4f;

    /// <summary>
    /// After an ignored press, further presses at the same position are ignored for this time in seconds, because the user may be clicking
    /// quickly without looking at the screen.
    /// </summary>
    const float SecondsOfHammering = 0.3f;

    /// <summary>
    /// After an ignored press, further presses on a costly button are ignored for this time in seconds, so that even users who click slowly
    /// do not press it without looking.
    /// </summary>
    const float CostlySecondsOfHammering = 0.5f;

    readonly List<Canvas> canvases = [];
    readonly List<Finger> fingers = [];
    readonly List<Control> moving = [];
    (int Width, int Height) screen;

    /// <summary>
    /// The time in seconds for which presses at the position of the last press are ignored after a change on the screen. It starts in the
    /// next frame.
    /// </summary>
    float lateSeconds;

    /// <summary>Whether the screen has changed since the last frame without any input from the user.</summary>
    bool isWithoutInput;

    /// <summary>
    /// The time until which presses at the position of the previous press are ignored, because the user may not have noticed a change on
    /// the screen yet.
    /// </summary>
    double samePlaceUntil = double.NegativeInfinity;

    /// <summary>
    /// The time until which presses at any position are ignored, because the user may not have noticed a change on the screen yet.
    /// </summary>
    double anywhereUntil = double.NegativeInfinity;

    /// <summary>The time of the last press that was ignored, after which further quick presses are ignored, too.</summary>
    double ignoredAt = double.NegativeInfinity;

    /// <summary>The text field that receives the typed text. Null if the user is not editing a text.</summary>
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
    /// Ignores presses for a moment after a change on the screen, because the user may have aimed at something that is no longer there. The
    /// change becomes visible in <paramref name="comesIn"/> seconds.
    /// </summary>
    /// <remarks>
    /// Call this method when the change happens. Further presses at the position of the last one are ignored. If the change did not follow
    /// an input of the user, all presses are ignored for a moment. A click calls this method by itself, unless the button is disabled or
    /// allows quick clicks. Other callers are needed for changes that appear later than the click, after a tap on the city, or without any
    /// input.
    /// </remarks>
    public void IgnoreLatePresses(float comesIn = 0)
    {
        lateSeconds = Math.Max(lateSeconds, comesIn + ReactionSeconds);
        isWithoutInput |= App.Input is { Touches.Count: 0, KeysDown.Count: 0 };
    }

    /// <summary>Whether the current press is ignored, because the user cannot have noticed the latest change on the screen yet.</summary>
    public bool IsPressLate => fingers.Exists(static finger => finger.IsLate);

    /// <summary>Whether an object of the user interface receives touches at the given point of the screen, in pixels.</summary>
    public bool IsOver(Vector2 point) => ObjectAt(point) != null;

    /// <summary>
    /// Returns the topmost object that receives touches at the given point of the screen, in pixels. Null if there is none.
    /// </summary>
    public SceneObject? ObjectAt(Vector2 point)
    {
        for (var i = canvases.Count - 1; i >= 0; i--)
            if (HitTest.Find(canvases[i], point) is { } hit)
                return hit;
        return null;
    }

    /// <summary>
    /// Whether a press has to be ignored, because the user cannot have noticed the latest change on the screen yet. Set
    /// <paramref name="isSecond"/> if the press is at the position of the previous one.
    /// </summary>
    /// <remarks>Unless the button is harmless, presses that quickly follow an ignored one are ignored as well.</remarks>
    /// <param name="button">The button at this position, or null if there is none.</param>
    internal bool IsLate(bool isSecond, Button? button)
    {
        var pause = button switch
        {
            { IsHarmless: true } => 0,
            { IsCostly: true } => CostlySecondsOfHammering,
            _ => SecondsOfHammering,
        };
        var isLate = App.Time < anywhereUntil || isSecond && App.Time < Math.Max(samePlaceUntil, ignoredAt + pause);
        if (isLate)
            ignoredAt = App.Time;
        return isLate;
    }

    internal void Show(Canvas canvas)
    {
        canvases.Remove(canvas);
        var index = canvases.FindIndex(other => other.Order > canvas.Order);
        canvases.Insert(index < 0 ? canvases.Count : index, canvas);
    }

    internal void Hide(Canvas canvas) => canvases.Remove(canvas);

    /// <summary>Sends the user's input since the last frame to the touched objects and to the text field that is being edited.</summary>
    internal void Answer(InputState input)
    {
        FollowScreen();
        // The waiting time starts now and not in the last frame, because drawing the change may have taken long.
        samePlaceUntil = Math.Max(samePlaceUntil, App.Time + lateSeconds);
        if (isWithoutInput)
            anywhereUntil = App.Time + ReactionSeconds;
        (lateSeconds, isWithoutInput) = (0, false);
        // Typed text must come before a touch that ends the editing. In a long frame, the touch arrives together with the last letters.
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
        // Read the focus again, because a typed key may have moved it to the next text field.
        Focus?.Compose(input.UnfinishedText);
    }

    internal void Animate(Control control)
    {
        if (!moving.Contains(control))
            moving.Add(control);
    }

    internal void Draw(Painter painter)
    {
        // Not a foreach loop, because drawing can run code of the game that opens another canvas.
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
