namespace Pellorin.Players;

/// <summary>Counts the failed attempts to load the player's data from the server.</summary>
/// <remarks>Each attempt is a session of its own, so this object is kept when the game reloads.</remarks>
sealed class LoadAttempts : Component
{
    SteppedDelayProvider? timeOuts;

    public static LoadAttempts Instance => Single<LoadAttempts>.Instance!;

    /// <summary>The number of consecutive failed attempts to load the player's data from the server.</summary>
    /// <remarks>Reset when the data has been loaded.</remarks>
    public int Failed { get; set; }

    /// <summary>Whether the game has already reloaded to switch from an unreachable server to a reachable one.</summary>
    /// <remarks>This happens only once until the game is closed.</remarks>
    public bool HasLeftDeadServer { get; set; }

    /// <summary>Returns the object that provides the time limits for requests that load the player's data.</summary>
    /// <remarks>The time limit grows with each attempt.</remarks>
    public SteppedDelayProvider TimeOuts(AppConfig config) => timeOuts ??= new()
    {
        initialDelay = TimeSpan.FromSeconds(config.load_http_request_timeout_initial),
        maxDelay = TimeSpan.FromSeconds(config.load_http_request_timeout_max),
        delayMultiplier = config.load_http_request_timeout_multiplier,
    };
}
