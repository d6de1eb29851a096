namespace Pellorin.LocalServer;

// Applies the events of players to their accounts.
public partial class GameServer
{
    readonly Dictionary<string, Action<PlayerAction>> events = [];

    /// <summary>Raised at each log-in, after all events have been applied to the account and before it is sent to the player.</summary>
    public event Action<Account>? LoggingIn;

    /// <summary>Raised after any event has been applied to an account.</summary>
    public event Action<PlayerAction>? EventApplied;

    /// <summary>
    /// Registers a function that changes the account when an event with the given name arrives. Several functions can be registered for the
    /// same event.
    /// </summary>
    public void On(string name, Action<PlayerAction> follow) => events[name] = events.GetValueOrDefault(name) + follow;

    /// <summary>
    /// Adds an event that changes the account by what a request costs or gives. It is applied with a later batch or log-in, in the order of
    /// time.
    /// </summary>
    /// <remarks>
    /// A request can arrive before events that happened earlier in the game. Without this order, its cost could come too early.
    /// </remarks>
    public void AddEvent(Account account, string name, params ReadOnlySpan<(string Name, string Value)> parameters)
    {
        var added = new NetworkEvent { Type = name, Timestamp = Now, Parameters = [] };
        foreach (var (parameter, value) in parameters)
            added.Parameters[parameter] = value;
        account.Data.Waiting.Add(added);
    }

    /// <summary>Updates an account with all waiting events, when the player starts a session.</summary>
    public void LogIn(Account account, NetworkEventBatch? recovered)
    {
        ApplyEvents(account, recovered ?? new() { Events = [] });
        ApplyWaitingEvents(account, int.MaxValue, new());
        account.Player.Rank = this.RankOf(account.Player.Xp);
        account.Now = Now;
        LoggingIn?.Invoke(account);
    }

    /// <summary>
    /// Applies a batch of events to an account. Events that were applied before are skipped, because clients repeat a batch if they got no
    /// reply.
    /// </summary>
    public NetworkResultData ApplyEvents(Account account, NetworkEventBatch batch)
    {
        var answer = new NetworkResultData();
        foreach (var added in batch.Events.Where(added => added.SequenceNumber > account.Player.LastSequenceNumber))
        {
            ApplyWaitingEvents(account, added.Timestamp, answer);
            account.Player.LastSequenceNumber = added.SequenceNumber;
            account.Events.Add(added);
            ApplyEvents(new(account, added, answer));
        }
        answer.Rank = Math.Max(1, this.RankOf(account.Player.Xp) + answer.Rank); // Events can change the rank in this reply.
        return answer;
    }

    /// <summary>
    /// Applies the waiting events that the server itself created before the given time. Later events still wait, because the next batch may
    /// contain earlier events of the player.
    /// </summary>
    void ApplyWaitingEvents(Account account, int time, NetworkResultData answer)
    {
        while (account.Data.Waiting is [var next, ..] && next.Timestamp < time)
        {
            account.Data.Waiting.RemoveAt(0);
            ApplyEvents(new(account, next, answer));
        }
    }

    /// <summary>Applies an event to an account. If this fails, the event is logged and still counts as done.</summary>
    /// <remarks>
    /// The event has already happened in the game. If the server refused it, the client would send it again at every log-in.
    /// </remarks>
    void ApplyEvents(PlayerAction action)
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

    /// <summary>
    /// Raises the player's level if the experience is sufficient. The game does not report new levels, so the server creates an event
    /// "OnLevelUp" itself.
    /// </summary>
    void RaiseLevel(PlayerAction action)
    {
        var (account, level) = (action.Account, action.Player.Level);
        if (account.Player.Xp < account.Ask("maxXp", "player").AsInt)
            return;
        var rise = new PlayerAction(account, new() { Type = "OnLevelUp", Timestamp = action.Time, Parameters = [] }, action.Answer);
        account.Fire("OnLevelUp", "player");
        if (account.Player.Level > level)
            ApplyEvents(rise);
    }
}
