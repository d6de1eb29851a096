using static Pellorin.Map.InputEvent;
using Phase = Pellorin.Map.InputEvent.TouchEventArgs.Phase;

namespace Pellorin.Map;

/// <summary>Converts touches, the mouse wheel and the Back key to gestures on the city, such as drags and pinches.</summary>
/// <remarks>Each touch that starts also ends with an event, even if the window lost the pointer or the input was locked.</remarks>
public sealed class InputManager : LoadingStateHandler, ITouchHook
{
    /// <summary>The distance that a touch must move to count as a drag, as a share of the screen.</summary>
    const float moveMinimumThreshold = 0.02f;

    /// <summary>The time in seconds for which a touch must stay still to count as a long press.</summary>
    const float stationaryTimer = 0.25f;

    /// <summary>The number of pixels of a pinch that have the same effect as one step of the mouse wheel.</summary>
    const float WheelStep = 10;

    public static bool disableForBuildingManipulation;
    public static bool disableForTutorial;

    bool isTouching, isPinching;

    /// <summary>Whether the current touch continues from a new position after a pinch.</summary>
    /// <remarks>The remaining finger may not be the first one.</remarks>
    bool continuesFromNewPosition;

    /// <summary>The position of a press that was ignored because the screen had only just changed, or null if none was ignored.</summary>
    /// <remarks>If this press becomes a drag, the drag counts after all.</remarks>
    Vector2? ignoredPress;

    int touchId;

    /// <summary>The position at which the current touch started, or null once the touch has moved.</summary>
    Vector2? _touchBeginPosition;

    /// <summary>The position of the touch in the last event, to detect movement.</summary>
    Vector2 reservedPosition;

    float stationaryTime;
    bool stationaryAvailable;

    public event TouchBeganHandler? Began;
    public event TouchMoveStartedHandler? MoveBegan;
    public event TouchMovedHandler? Moved;
    public event TouchStationaryHandler? Stationary;
    public event TouchEndedHandler? Ended;
    public event TouchZoomHandler? ZoomBegan;
    public event TouchZoomHandler? Zoom;
    public event TouchZoomHandler? ZoomEnded;
    public event KeyDownHandler? KeyDown;
    public event KeyUpHandler? KeyUp;

    public static InputManager? instance => Single<InputManager>.Instance;

    /// <summary>Whether gestures and keys are currently ignored, because the game has locked them.</summary>
    /// <remarks>There is one lock for the tutorial, and one for moving buildings, which nothing in the game sets.</remarks>
    public static bool disableForNow => disableForBuildingManipulation || disableForTutorial;

    /// <summary>The most recent touch or gesture on the city, or null until the game has started.</summary>
    public TouchEventArgs? lastTouch { get; private set; }

    /// <summary>The current position of the first finger or the mouse, in pixels from the bottom left of the screen.</summary>
    public Vector2 inputPosition { get; private set; }

    protected override Task OnCreated()
    {
        // The locks are static, but the objects that would have released them are gone with the previous session.
        disableForBuildingManipulation = disableForTutorial = false;
        return base.OnCreated();
    }

    protected override Task OnLoaderKilled()
    {
        lastTouch = new();
        return base.OnLoaderKilled();
    }

    public void OnTouches()
    {
        if (lastTouch == null || disableForNow)
            return;
        var input = App.Input;
        if (input.KeysDown.Contains(Key.Back))
            KeyDown.Raise(handler => handler(this, new(Key.Back)));
        else if (input.KeysUp.Contains(Key.Back))
            KeyUp.Raise(handler => handler(this, new(Key.Back)));

        var touches = input.Touches;
        inputPosition = touches.Count > 0 ? touches[0].Position : input.Pointer;
        if (touches is [{ Phase: TouchPhase.Began }, ..])
            Begin(inputPosition);
        else
        {
            if (ignoredPress is { } start && touches is [{ Phase: TouchPhase.Moved }, ..] && !App.Ui.IsPressLate)
                BeginDrag(start);
            if (touches.Count < 2 && isTouching)
                Follow(touches.Count > 0 ? touches[0] : null);
        }
        if (touches.Count > 1)
            Pinch(touches[0], touches[1]);
        else if (isPinching)
            EndPinch(inputPosition);
        if (input.Wheel != 0)
            TurnWheel(input.Wheel);
    }

    void Begin(Vector2 position)
    {
        if (isTouching)
            End();
        ignoredPress = App.Ui.IsPressLate ? position : null;
        if (ignoredPress != null)
            return;
        isTouching = true;
        continuesFromNewPosition = false;
        _touchBeginPosition = reservedPosition = position;
        stationaryTime = 0;
        stationaryAvailable = true;
        touchId++;
        Send(Phase.began, position);
    }

    /// <summary>Starts a touch that immediately counts as a drag.</summary>
    /// <remarks>Otherwise, a very short movement would become a tap.</remarks>
    void BeginDrag(Vector2 position)
    {
        Begin(position);
        _touchBeginPosition = null;
        Send(Phase.moveBegan, position);
    }

    /// <summary>Continues or ends the current touch.</summary>
    /// <param name="touch">The state of the first finger. Null if the finger has disappeared without an end event.</param>
    void Follow(Touch? touch)
    {
        if (touch is not { Phase: TouchPhase.Moved or TouchPhase.Stationary })
        {
            End();
            return;
        }
        if (continuesFromNewPosition)
        {
            continuesFromNewPosition = false;
            reservedPosition = inputPosition;
            if (_touchBeginPosition != null)
                _touchBeginPosition = inputPosition;
        }
        if (_touchBeginPosition is { } begin)
        {
            if (IsNear(begin))
            {
                Hold();
                return;
            }
            _touchBeginPosition = null;
            Send(Phase.moveBegan, begin);
        }
        if (inputPosition == reservedPosition)
            return;
        reservedPosition = inputPosition;
        Send(Phase.moved, inputPosition);
    }

    void Hold()
    {
        if (stationaryTime < stationaryTimer)
            // Report a long press one frame later: during a long frame the pointer may have been released already.
            stationaryTime += App.DeltaTime;
        else if (stationaryAvailable)
        {
            stationaryAvailable = false;
            Send(Phase.stationary, inputPosition);
        }
    }

    void End()
    {
        isTouching = false;
        Send(Phase.ended, inputPosition);
    }

    bool IsNear(Vector2 begin)
    {
        var (width, height) = App.Platform.Graphics.ScreenSize;
        return ((inputPosition - begin) / new Vector2(width, height)).Length() < moveMinimumThreshold;
    }

    void Pinch(in Touch one, in Touch other)
    {
        (continuesFromNewPosition, ignoredPress) = (true, null);
        var middle = (one.Position + other.Position) / 2;
        if (IsOver(one) || IsOver(other))
        {
            if (isPinching)
                EndPinch(middle);
            return;
        }
        if (!isPinching)
        {
            isPinching = true;
            Send(Phase.zoomBegan, middle);
            return;
        }
        var way = one.Position - other.Position;
        var spread = way.Length() - (way - one.Movement + other.Movement).Length();
        if (one.Phase == TouchPhase.Moved || other.Phase == TouchPhase.Moved)
            Send(Phase.zoom, way, spread);
    }

    void EndPinch(Vector2 position)
    {
        isPinching = false;
        Send(Phase.zoomEnded, position);
    }

    void TurnWheel(float steps)
    {
        if (isPinching)
            return;
        Send(Phase.zoomBegan, default, steps * WheelStep);
        Send(Phase.zoom, default, steps * WheelStep);
        Send(Phase.zoomEnded, default, steps * WheelStep);
    }

    static bool IsOver(in Touch touch) => touch.Phase is TouchPhase.Ended or TouchPhase.Canceled;

    void Send(Phase phase, Vector2 position, float? spread = null)
    {
        var touch = lastTouch!;
        touch.phase = phase;
        touch.id = touchId;
        touch.inputPosition = position;
        touch.data = spread ?? touch.data;
        touch.hitRaycastOnGUI = App.Ui.IsOver(phase == Phase.moveBegan ? position : inputPosition);
        switch (phase)
        {
            case Phase.began: Began.Raise(handler => handler(this, touch)); break;
            case Phase.moveBegan: MoveBegan.Raise(handler => handler(this, touch)); break;
            case Phase.moved: Moved.Raise(handler => handler(this, touch)); break;
            case Phase.stationary: Stationary.Raise(handler => handler(this, touch)); break;
            case Phase.ended: Ended.Raise(handler => handler(this, touch)); break;
            case Phase.zoomBegan: ZoomBegan.Raise(handler => handler(this, touch)); break;
            case Phase.zoom: Zoom.Raise(handler => handler(this, touch)); break;
            case Phase.zoomEnded: ZoomEnded.Raise(handler => handler(this, touch)); break;
        }
    }
}
