using Pellorin.Engine;

namespace Pellorin.Map;

/// <summary>Arguments and handlers of the city's input.</summary>
public static class InputEvent
{
    public delegate void KeyDownHandler(InputManager sender, KeyboardEventArgs args);

    public sealed record KeyboardEventArgs(Key keyCode);
}
