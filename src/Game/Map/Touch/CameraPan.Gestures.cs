namespace Pellorin.Map;

// Moves and zooms the camera when the player drags, pinches or turns the mouse wheel.
public partial class CameraPan
{
    /// <summary>How strongly the camera is pulled back when the player pushes it beyond its limits.</summary>
    /// <remarks>The value is the share of the excess that is removed at each step. It also applies to the zoom.</remarks>
    const float spring = 0.6f;

    /// <summary>The share of the remaining distance that the camera covers in a 60th of a second after a drag.</summary>
    const float releaseInertia = 0.15f;

    /// <summary>How far the camera continues to move after a drag: as far as the pointer moves in this many 60ths of a second.</summary>
    const float Fling = 8;

    /// <summary>How much the zoom changes for each pixel of a pinch.</summary>
    /// <remarks>The value is multiplied by how far the camera can still zoom in, so the zoom slows down towards its limit.</remarks>
    const float PinchStep = 1 / 128f;

    bool isDragging, isPinching;

    /// <summary>The last position of the pointer during a drag, or null if its next movement must not move the camera.</summary>
    Vector2? startPosition;

    /// <summary>The distance on the ground that the pointer had moved before its movement counted as a drag.</summary>
    /// <remarks>The camera catches up with this distance gradually, so that it does not jump.</remarks>
    Vector2 pendingDrag;

    /// <summary>The average speed of the pointer over the last few frames, in pixels per 60th of a second.</summary>
    /// <remarks>The last frame alone is often cut short.</remarks>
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
        lastViewUntil = 0; // The player sees the view that moves under the pointer, so touches no longer refer to the previous view.
        currentReleaseInertia = 1;
        dumpPosition = ToMap(pan);
        startPosition = sender.inputPosition;
        pendingDrag = GetLocal(touch.inputPosition - sender.inputPosition);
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
            dumpPosition += pendingDrag - GetLocal(fingerSpeed) * Fling;
        pendingDrag = default;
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

    void InputManager_ZoomBeganHandler(InputManager sender, InputEvent.TouchEventArgs touch) =>
        isPinching = !isInIntro && !IsBlocked(touch);

    void InputManager_ZoomHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        startPosition = null; // After the pinch, the drag may continue with the other finger, at a different position.
        if (!isPinching || IsBlocked(touch))
            return;
        lastViewUntil = 0;
        // Two fingers can move so far within a frame that the zoom would become negative.
        myZoom = Math.Max(0, myZoom - touch.data * (zoom - minZoom + 0.5f) * PinchStep);
        myZoom += (Math.Clamp(myZoom, minZoom, maxZoom) - myZoom) * spring;
        CheckBoundary(force: false);
    }

    void InputManager_ZoomEndedHandler(InputManager sender, InputEvent.TouchEventArgs touch)
    {
        if (isPinching)
            myZoom = Math.Clamp(myZoom, minZoom, maxZoom);
        isPinching = false;
    }

    void ApplyPendingDrag()
    {
        var way = pendingDrag * ScaleToFrame(0.25f);
        dumpPosition += way;
        pendingDrag -= way;
    }

    void MeasureFinger()
    {
        if (App.DeltaTime == 0)
            return;
        var movement = App.Input.Touches is [var finger, ..] ? finger.Movement : default;
        fingerSpeed += (movement / (App.DeltaTime * 60) - fingerSpeed) * ScaleToFrame(0.4f);
    }

    /// <summary>Converts a distance on the screen, in pixels, to the distance on the ground.</summary>
    Vector2 GetLocal(Vector2 pixels) => new Vector2(pixels.X, pixels.Y / WorldView.Slant) / _mainCamera.View.Scale;
}
