namespace Pellorin.Map;

/// <summary>The event arguments and event handlers of <see cref="InputManager"/>, which reports touches of the city.</summary>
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

    /// <summary>
    /// The data of a touch or gesture on the city. All events share one object, so listeners must copy what they want to keep.
    /// </summary>
    public sealed class TouchEventArgs
    {
        public enum Phase { began, moveBegan, moved, stationary, ended, zoom, zoomBegan, zoomEnded }

        public Phase phase { get; internal set; }

        /// <summary>The number that identifies the touch from its start to its end.</summary>
        public int id { get; internal set; }

        /// <summary>The position of the touch in pixels, from the bottom left of the screen.</summary>
        /// <remarks>For <c>Phase.zoom</c>, the vector from the second finger to the first one.</remarks>
        public Vector2 inputPosition { get; internal set; }

        /// <summary>
        /// How many pixels the two fingers have moved apart in the last pinch event, or a negative number if they have moved together.
        /// </summary>
        public float data { get; internal set; }

        /// <summary>Whether the pointer was over the user interface, so that the touch is not meant for the city.</summary>
        public bool hitRaycastOnGUI { get; internal set; }
    }

    public sealed record KeyboardEventArgs(Key keyCode);
}
