namespace Pellorin.Map;

/// <summary>Arguments and handlers of the city's input.</summary>
public static class InputEvent
{
    public delegate void TouchBeganHandler(InputManager sender, TouchEventArgs args);

    public delegate void TouchMoveStartedHandler(InputManager sender, TouchEventArgs args);

    public delegate void TouchMovedHandler(InputManager sender, TouchEventArgs args);

    public delegate void TouchStationaryHandler(InputManager sender, TouchEventArgs args);

    public delegate void TouchEndedHandler(InputManager sender, TouchEventArgs args);

    public delegate void TouchZoomHandler(InputManager sender, TouchEventArgs args);

    public delegate void KeyDownHandler(InputManager sender, KeyboardEventArgs args);

    public delegate void KeyUpHandler(InputManager sender, KeyboardEventArgs args);

    /// <summary>There is one for all touches: who wants to keep something copies it.</summary>
    public sealed class TouchEventArgs
    {
        public enum Phase { began, moveBegan, moved, stationary, ended, zoom, zoomBegan, zoomEnded }

        public Phase phase { get; internal set; }

        /// <summary>The number of the touch, the same from its beginning to its end.</summary>
        public int id { get; internal set; }

        /// <summary>In pixels from the bottom left. For <see cref="Phase.zoom"/>, the way from the second finger to the first.</summary>
        public Vector2 inputPosition { get; internal set; }

        /// <summary>By how many pixels the last pinch spread the fingers.</summary>
        public float data { get; internal set; }

        /// <summary>The finger was over the user interface.</summary>
        public bool hitRaycastOnGUI { get; internal set; }
    }

    public sealed record KeyboardEventArgs(Key keyCode);
}
