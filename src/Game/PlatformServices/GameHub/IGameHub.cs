namespace Pellorin.PlatformServices;

/// <summary>The tournament service of an app store, in which the players of a game compete.</summary>
public interface IGameHub
{
    enum Status { Failure = -1, Success, Disconnected, LoginBazaar = 3, UpdateBazaar, InstallBazaar, Unknown }

    /// <summary>The response of an app store's tournament service to a request.</summary>
    /// <param name="SessionId">The id of the match that was started.</param>
    /// <param name="Entries">The entries of a ranking, or the available tournaments.</param>
    record Result(Status Status, string? Message = null, string? StackTrace = null, string? SessionId = null,
        IReadOnlyList<string>? Entries = null);

    string Version { get; }

    /// <summary>Connects the game to the app store's tournament service.</summary>
    /// <param name="showPrompts">Whether the store may ask the player to sign in.</param>
    Task<Result> Connect(bool showPrompts);

    Task<Result> StartTournamentMatch(string tournamentId, string metadata);

    Task<Result> EndTournamentMatch(string sessionId, float score);

    /// <summary>Opens the app store's own page with the ranking of the last tournament.</summary>
    Task<Result> ShowLastTournamentRanking();

    Task<Result> GetLastTournamentRanking();

    Task<Result> GetTournaments();
}
