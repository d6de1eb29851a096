namespace Pellorin.Players;

/// <summary>What the loads of a player know of each other: every attempt is a session of its own.</summary>
sealed class LoadAttempts : Component
{
    SteppedDelayProvider? timeOuts;

    public static LoadAttempts Instance => Single<LoadAttempts>.Instance!;

    /// <summary>In a row, up to now. A player who gets into the game ends the row.</summary>
    public int Failed { get; set; }

    /// <summary>A load was given up for a server that could be reached. That happens once in a process.</summary>
    public bool HasLeftDeadServer { get; set; }

    /// <summary>They grow from attempt to attempt.</summary>
    public SteppedDelayProvider TimeOuts(AppConfig config) => timeOuts ??= new()
    {
        initialDelay = TimeSpan.FromSeconds(config.load_http_request_timeout_initial),
        maxDelay = TimeSpan.FromSeconds(config.load_http_request_timeout_max),
        delayMultiplier = config.load_http_request_timeout_multiplier,
    };
}
