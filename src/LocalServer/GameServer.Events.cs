namespace Pellorin.LocalServer;

// Applies the events of players to their accounts.
public partial class GameServer
{
    readonly Dictionary<string, Action<PlayerAction>> events = [];

    /// <summary>
    /// Raised when a player logs in, after all events have been applied to the account and before the account is sent to the game.
    /// </summary>
    public event Action<Account>? LoggingIn;

    /// <summary>Raised after an event, such as the sale of a building, has been applied to a player's account.</summary>
    public event Action<PlayerAction>? EventApplied;

    /// <summary>Registers a function that updates the player's account whenever an event with the given name arrives.</summary>
    /// <remarks>Several functions can be registered for the same event.</remarks>
    public void On(string name, Action<PlayerAction> follow) => events[name] = events.GetValueOrDefault(name) + follow;

    /// <summary>Creates an event that gives a player the result of a request, such as a reward, or deducts its cost.</summary>
    /// <remarks>
    /// The event is applied with a later batch or log-in, in the order of time. A request can arrive before events that happened earlier in
    /// the game. Without this order, its cost could be deducted too early.
    /// </remarks>
    public void AddEvent(Account account, string name, params ReadOnlySpan<(string Name, string Value)> parameters)
    {
        var added = new NetworkEvent { Type = name, Timestamp = Now, Parameters = [] };
        foreach (var (parameter, value) in parameters)
            added.Parameters[parameter] = value;
        account.Data.Waiting.Add(added);
    }

    /// <summary>
    /// Updates an account when its player logs in, with all events that wait on the server and those that the game could not send before
    /// (<paramref name="recovered"/>).
    /// </summary>
    public void LogIn(Account account, NetworkEventBatch? recovered)
    {
        ApplyEvents(account, recovered ?? new() { Events = [] });
        ApplyWaitingEvents(account, int.MaxValue, new());
        account.Player.Rank = this.RankOf(account.Player.Xp, Now);
        account.Now = Now;
        LoggingIn?.Invoke(account);
    }

    /// <summary>Applies a batch of events from the player's game to the account, and returns the response to the game.</summary>
    /// <remarks>Events that were applied before are skipped, because clients repeat a batch if they got no response.</remarks>
    public NetworkResultData ApplyEvents(Account account, NetworkEventBatch batch)
    {
        var answer = new NetworkResultData();
        foreach (var added in batch.Events.Where(added => added.SequenceNumber > account.Player.LastSequenceNumber))
        {
            ApplyWaitingEvents(account, added.Timestamp, answer);
            account.Player.LastSequenceNumber = added.SequenceNumber;
            Apply(new(account, added, answer));
        }
        // Keep the rank if an event handler has already set one, as TournamentBoard does.
        if (answer.Rank == 0)
            answer.Rank = this.RankOf(account.Player.Xp, Now);
        return answer;
    }

    /// <summary>
    /// Applies the events that the server itself has created for a player before the given time, and adds their results to the response.
    /// </summary>
    /// <remarks>Later events still wait, because the next batch may contain earlier events of the player.</remarks>
    void ApplyWaitingEvents(Account account, int time, NetworkResultData answer)
    {
        while (account.Data.Waiting is [var next, ..] && next.Timestamp < time)
        {
            account.Data.Waiting.RemoveAt(0);
            Apply(new(account, next, answer));
        }
    }

    /// <summary>Applies a single event to the player's account, and logs a warning if this fails.</summary>
    /// <remarks>
    /// A failed event also counts as done, because it has already happened in the game. If the server refused it, the client would send it
    /// again at every log-in.
    /// </remarks>
    void Apply(PlayerAction action)
    {
        var (account, name) = (action.Account, action.Event.Type);
        account.Now = action.Time;
        Try(action, () =>
        {
            if (action.Event.Parameters.TryGetValue("gems", out var gems) && int.TryParse(gems, out var paid))
                account.Player.Pearl = Math.Max(0, account.Player.Pearl - paid);
            events.GetValueOrDefault(name)?.Invoke(action);
        });
        EventApplied.Raise(handler => handler(action));
        Try(action, () => RaiseLevel(action));
    }

    static void Try(PlayerAction action, Action work)
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            Log.Warning($"The account {action.Player.Id} cannot follow {action.Event.Type}: {error.Message}");
        }
    }

    /// <summary>Raises the player's level if the player has enough experience for it.</summary>
    /// <remarks>The game does not report new levels, so the server creates an event "OnLevelUp" itself.</remarks>
    void RaiseLevel(PlayerAction action)
    {
        var (account, level) = (action.Account, action.Player.Level);
        if (account.Player.Xp < account.Ask("maxXp", "player").AsInt)
            return;
        var rise = new PlayerAction(account, new() { Type = "OnLevelUp", Timestamp = action.Time, Parameters = [] }, action.Answer);
        account.Fire("OnLevelUp", "player");
        if (account.Player.Level > level)
            Apply(rise);
    }
}
