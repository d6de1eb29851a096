using Pellorin.Engine;

namespace Pellorin.PlatformServices;

/// <summary>Asks players to rate the game.</summary>
public sealed class RateUsSystem : Component
{
    public delegate void RateHandler(RateUsSystem sender, RateUsArgs args);

    public sealed record RateUsArgs(bool rated);

    public static RateUsSystem? instance => Single<RateUsSystem>.Instance;

    public event RateHandler? Complete;

    /// <summary>Asks the player, if it is time for that.</summary>
    public void Request()
    {
    }

    public void Rate() => Complete.Raise(handler => handler(this, new(true)));
}
