using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Map;

/// <summary>Builds the city from the player's data.</summary>
public sealed class SceneManager : LoadingStateHandler
{
    public static SceneManager? instance => Single<SceneManager>.Instance;
}
