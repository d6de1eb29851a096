namespace Pellorin.Map;

// What fingers and mouse do to the camera.
public partial class CameraPan
{
    /// <summary>So much of the way back into its limits goes what is pushed beyond them.</summary>
    const float spring = 0.6f;

    /// <summary>The part of the way to the dump that the view goes in a 60th of a second, once it is let go.</summary>
    const float releaseInertia = 0.15f;

    /// <summary>A released view runs on for so many 60ths of a second of the finger's speed.</summary>
    const float Fling = 8;

    /// <summary>How far a pixel of a pinch goes, for each unit that the view could still come nearer.</summary>
    const float PinchStep = 1 / 128f;

    bool isDragging, isPinching;

    /// <summary>Where the finger was last; null when its next step does not count.</summary>
    Vector2? startPosition;

    /// <summary>
    /// What the finger went before that was a drag, as a way on the ground. The view makes up for it softly: it does not jump.
    /// </summary>
    Vector2 arrears;

    /// <summary>The point of the screen towards which a gesture zooms; null: the middle.</summary>
    Vector2? zoomFocus;

    /// <summary>In pixels for a 60th of a second, over the last few frames: the last one alone is often cut short.</summary>
    Vector2 fingerSpeed;

    void ListenToGestures()
    {
        var input = _inputManager;
        input.MoveBegan += InputManager_MoveBeganHandler;
        input.Moved += InputManager_MovedHandler;
        input.Ended += InputManager_EndedHandler;
        input.ZoomBegan += InputManager_ZoomBeganHandler;
        input.Zoom += InputManager_ZoomHandler;
        input.ZoomEnded += InputManager_ZoomEndedHandler;
    }

    bool IsBlocked(InputEvent.TouchEventArgs touch) => locked || touch.hitRaycastOnGUI;

    void InputManager_MoveBeganHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (isInIntro)
        {
            EndIntro();
            return;
        }
        if (IsBlocked(touch))
            return;
        isDragging = true;
        lastViewUntil = 0; // he goes by what he moves
        currentReleaseInertia = 1;
        dumpPosition = ToMap(pan);
        startPosition = sender.inputPosition;
        arrears = GetLocal(touch.inputPosition - sender.inputPosition);
    }

    void InputManager_MovedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (isDragging)
            Move(touch);
    }

    void InputManager_EndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (!isDragging)
            return;
        Move(touch);
        if (!IsBlocked(touch))
            dumpPosition += arrears - GetLocal(fingerSpeed) * Fling;
        arrears = default;
        CheckBoundary(force: true);
        isDragging = false;
        currentReleaseInertia = releaseInertia;
    }

    void Move(InputEvent.TouchEventArgs touch)
    {
        if (IsBlocked(touch))
        {
            startPosition = null;
            return;
        }
        if (startPosition is { } start)
            dumpPosition += GetLocal(start - touch.inputPosition);
        startPosition = touch.inputPosition;
        CheckBoundary(force: false);
    }

    void InputManager_ZoomBeganHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        isPinching = !isInIntro && !IsBlocked(touch);
        if (isInIntro)
            EndIntro();
    }

    void InputManager_ZoomHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        startPosition = null; // another finger may go on with the drag
        if (!isPinching || IsBlocked(touch))
            return;
        lastViewUntil = 0;
        // the position is the way between two fingers, and 0 for the wheel
        zoomFocus = sender.inputPosition - touch.inputPosition / 2;
        myZoom = Math.Max(0, myZoom - touch.data * (zoom - minZoom + 0.5f) * PinchStep); // fingers may go far within a frame
        myZoom += (Math.Clamp(myZoom, minZoom, maxZoom) - myZoom) * spring;
    }

    void InputManager_ZoomEndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (isPinching)
            myZoom = Math.Clamp(myZoom, minZoom, maxZoom);
        isPinching = false;
    }

    void CatchUp()
    {
        var way = arrears * InThisFrame(0.25f);
        dumpPosition += way;
        arrears -= way;
    }

    void MeasureFinger()
    {
        if (App.DeltaTime == 0)
            return;
        var movement = App.Input.Touches is [var finger, ..] ? finger.Movement : default;
        fingerSpeed += (movement / (App.DeltaTime * 60) - fingerSpeed) * InThisFrame(0.4f);
    }

    /// <summary>Keeps the ground under a point of the screen while the zoom changes, as far as the bounds allow.</summary>
    void HoldUnder(Vector2 focus, float oldZoom)
    {
        var view = _mainCamera.View;
        var shift = GetLocal(focus - new Vector2(view.Width, view.Height) / 2) * (oldZoom / zoom - 1);
        dumpPosition += shift;
        pan += ToWorld(shift);
        CheckBoundary(force: !isDragging);
    }

    /// <summary>A way on the screen, as one on the ground.</summary>
    Vector2 GetLocal(Vector2 pixels) => new Vector2(pixels.X, pixels.Y / WorldView.Slant) / _mainCamera.View.Scale;
}
