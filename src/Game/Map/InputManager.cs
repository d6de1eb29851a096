/*
 * Polls the engine's input in each frame hook and announces the Back key to the subscribers of
 * KeyDown.
 */
using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Map;

/// <summary>Touches and keys of the city.</summary>
public sealed class InputManager : LoadingStateHandler, IFrameHook
{
    public static InputManager? instance => Single<InputManager>.Instance;

    public event InputEvent.KeyDownHandler? KeyDown;

    public void OnFrame()
    {
        // Other keys raise nothing, so handlers only ever receive Key.Back.
        if (App.Input.KeysDown.Contains(Key.Back))
            KeyDown.Raise(handler => handler(this, new(Key.Back)));
    }
}
