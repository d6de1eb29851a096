namespace Pellorin.PlatformServices;

/// <summary>Simulates an app store's tournament service on devices without that store.</summary>
/// <remarks>The player's matches are saved on this device, and there are no other players.</remarks>
public sealed class LocalGameHub(string tournamentId) : IGameHub
{
    const string Key = "local_game_hub";

    static readonly IGameHub.Result done = new(IGameHub.Status.Success);

    public string Version => "local";

    /// <summary>The player's tournament matches, each as "session=score", or without a score while the match is in progress.</summary>
    static List<string> Matches
    {
        get => [.. App.Preferences.GetText(Key).Split(';', StringSplitOptions.RemoveEmptyEntries)];
        set => App.Preferences.SetText(Key, string.Join(';', value));
    }

    public Task<IGameHub.Result> Connect(bool showPrompts) => Task.FromResult(done);

    public Task<IGameHub.Result> StartTournamentMatch(string tournamentId, string metadata)
    {
        var session = Guid.NewGuid().ToString("N");
        Matches = [.. Matches, session];
        return Task.FromResult(done with { SessionId = session });
    }

    public Task<IGameHub.Result> EndTournamentMatch(string sessionId, float score)
    {
        var matches = Matches;
        if (!matches.Remove(sessionId))
            return Task.FromResult(new IGameHub.Result(IGameHub.Status.Failure, $"There is no match {sessionId}."));
        Matches = [.. matches, $"{sessionId}={score}"];
        return Task.FromResult(done);
    }

    public Task<IGameHub.Result> ShowLastTournamentRanking()
    {
        LogManager.Alert("local_game_hub_ranking", alertPosiotion: LogManager.AlertPosition.middle,
            param: [Matches.Count(match => match.EndsWith("=1")), Matches.Count]);
        return Task.FromResult(done);
    }

    public Task<IGameHub.Result> GetLastTournamentRanking() => Task.FromResult(done with { Entries = Matches });

    public Task<IGameHub.Result> GetTournaments() => Task.FromResult(done with { Entries = [tournamentId] });
}
