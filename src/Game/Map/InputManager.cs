using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Map;

/// <summary>Touches and keys of the city.</summary>
public sealed class InputManager : LoadingStateHandler
{
    public static InputManager? instance => Single<InputManager>.Instance;
}
