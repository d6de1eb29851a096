namespace Pellorin.LocalServer;

// How an account follows its player.
public partial class GameServer
{
    readonly Dictionary<string, Action<PlayerAction>> events = [];

    /// <summary>The account has followed all that the player did, and is about to be sent to him.</summary>
    public event Action<Account>? LoggingIn;

    /// <summary>The account has followed an event, whichever it was.</summary>
    public event Action<PlayerAction>? Acted;

    /// <summary>Teaches the server an event: what an account does for it. Several subsystems may add to one.</summary>
    public void On(string name, Action<PlayerAction> follow) => events[name] = events.GetValueOrDefault(name) + follow;

    /// <summary>
    /// What a request costs or gives is an event of the server's own. The request has overtaken what the player did just before
    /// it, so the account follows this event by its time, with a later batch or log-in.
    /// </summary>
    public void AddEvent(Account account, string name, params ReadOnlySpan<(string Name, string Value)> parameters)
    {
        var added = new NetworkEvent { Type = name, Timestamp = Now, Parameters = [] };
        foreach (var (parameter, value) in parameters)
            added.Parameters[parameter] = value;
        account.Data.Waiting.Add(added);
    }

    /// <summary>Brings the account up to the present, for a player who begins a session.</summary>
    public void LogIn(Account account, NetworkEventBatch? recovered)
    {
        Follow(account, recovered ?? new() { Events = [] });
        FollowOwn(account, int.MaxValue, new());
        account.Player.Rank = this.RankOf(account.Player.Xp);
        account.Now = Now;
        LoggingIn?.Invoke(account);
    }

    /// <summary>Leaves out what the account has followed before: a client repeats what it got no answer to.</summary>
    public NetworkResultData Follow(Account account, NetworkEventBatch batch)
    {
        var answer = new NetworkResultData();
        foreach (var added in batch.Events.Where(added => added.SequenceNumber > account.Player.LastSequenceNumber))
        {
            FollowOwn(account, added.Timestamp, answer);
            account.Player.LastSequenceNumber = added.SequenceNumber;
            account.Events.Add(added);
            Follow(new(account, added, answer));
        }
        answer.Rank = Math.Max(1, this.RankOf(account.Player.Xp) + answer.Rank); // an event may have moved it
        return answer;
    }

    /// <summary>A batch may be older than the request, and the next one bring what was done before it: later events wait for that.</summary>
    void FollowOwn(Account account, int time, NetworkResultData answer)
    {
        while (account.Data.Waiting is [var next, ..] && next.Timestamp < time)
        {
            account.Data.Waiting.RemoveAt(0);
            Follow(new(account, next, answer));
        }
    }

    /// <summary>
    /// An event that fails is passed over: refused, it would come again with every log-in. It has happened all the same, so it
    /// counts.
    /// </summary>
    void Follow(PlayerAction action)
    {
        var (account, name) = (action.Account, action.Event.Type);
        account.Now = action.Time;
        Try(action, () =>
        {
            if (action.Event.Parameters.TryGetValue("gems", out var gems) && int.TryParse(gems, out var paid))
                account.Player.Pearl = Math.Max(0, account.Player.Pearl - paid);
            events.GetValueOrDefault(name)?.Invoke(action);
        });
        Acted.Raise(handler => handler(action));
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

    /// <summary>The game reports no new level: it comes with the experience, as an event "OnLevelUp" of the server's own.</summary>
    void RaiseLevel(PlayerAction action)
    {
        var (account, level) = (action.Account, action.Player.Level);
        if (account.Player.Xp < account.Ask("maxXp", "player").AsInt)
            return;
        var rise = new PlayerAction(account, new() { Type = "OnLevelUp", Timestamp = action.Time, Parameters = [] }, action.Answer);
        account.Fire("OnLevelUp", "player");
        if (account.Player.Level > level)
            Follow(rise);
    }
}
