namespace Pellorin.PlatformServices;

/// <summary>The store's own place for games, which runs their tournaments.</summary>
public interface IGameHub
{
    enum Status { Failure = -1, Success, Disconnected, LoginBazaar = 3, UpdateBazaar, InstallBazaar, Unknown }

    /// <param name="SessionId">Of a match that was begun.</param>
    /// <param name="Entries">Of a ranking or a list of tournaments.</param>
    record Result(Status Status, string? Message = null, string? StackTrace = null, string? SessionId = null,
        IReadOnlyList<string>? Entries = null);

    string Version { get; }

    /// <param name="showPrompts">The store may ask the player to sign in.</param>
    Task<Result> Connect(bool showPrompts);

    Task<Result> StartTournamentMatch(string tournamentId, string metadata);

    Task<Result> EndTournamentMatch(string sessionId, float score);

    /// <summary>Opens the store's own view.</summary>
    Task<Result> ShowLastTournamentRanking();

    Task<Result> GetLastTournamentRanking();

    Task<Result> GetTournaments();
}
