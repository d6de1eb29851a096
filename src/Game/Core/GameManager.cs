using Pellorin.Engine;

namespace Pellorin.Core;

/// <summary>The life of a session after its start: reloads, visits to other cities, pause and exit.</summary>
public sealed class GameManager : LoadingStateHandler
{
    public static GameManager? instance => Single<GameManager>.Instance;

    /// <summary>Every request carries it; an answer with another one belongs to an older session.</summary>
    public static Guid CurrentSessionGuid { get; set; } = Guid.NewGuid();
}
