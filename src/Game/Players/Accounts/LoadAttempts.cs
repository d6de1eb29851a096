namespace Pellorin.Players;

/// <summary>
/// Counts the failed attempts to load the player. Each attempt is a session of its own, so this object is kept when the game reloads.
/// </summary>
sealed class LoadAttempts : Component
{
    SteppedDelayProvider? timeOuts;

    public static LoadAttempts Instance => Single<LoadAttempts>.Instance!;

    /// <summary>The number of failed attempts in a row to load the player. Reset when the player has been loaded.</summary>
    public int Failed { get; set; }

    /// <summary>
    /// Whether the game has already reloaded because a server was unreachable and another one was reachable. This happens only once until
    /// the game is closed.
    /// </summary>
    public bool HasLeftDeadServer { get; set; }

    /// <summary>Returns the time limits for requests that load the player. The limit grows with each attempt.</summary>
    public SteppedDelayProvider TimeOuts(AppConfig config) => timeOuts ??= new()
    {
        initialDelay = TimeSpan.FromSeconds(config.load_http_request_timeout_initial),
        maxDelay = TimeSpan.FromSeconds(config.load_http_request_timeout_max),
        delayMultiplier = config.load_http_request_timeout_multiplier,
    };
}
