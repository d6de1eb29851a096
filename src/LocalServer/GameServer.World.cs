namespace Pellorin.LocalServer;

// Everything that happens without a request: scheduled actions, such as those of simulated players, and messages.
public partial class GameServer : IDisposable
{
    const string WorldFile = "world";

    readonly ITimer timer;

    /// <summary>The functions that carry out scheduled actions, by the name of the action.</summary>
    public Dictionary<string, Action<ScheduledAction>> ActionHandlers { get; } = [];

    public WorldData World { get; }

    /// <summary>Schedules an action for the given time, such as a gift from a simulated player or the delivery of an e-mail.</summary>
    /// <remarks>If the server is not running at that time, the action is carried out at the next start.</remarks>
    /// <param name="name">The name under which the action is registered in <see cref="ActionHandlers"/>.</param>
    /// <param name="about">The id of the object of the action, such as a tribe or a request.</param>
    /// <param name="time">The time of the action, in seconds since 1970.</param>
    /// <param name="who">
    /// The id of the player who acts or whom the action concerns, such as the recipient of a message. 0 if there is none, or if the server
    /// chooses the player later.
    /// </param>
    public void Plan(string name, long about, int time, int who = 0, string? text = null)
    {
        World.Acts.Add(new(time, name, who, about, ++World.LastNumber) { Text = text });
        SetTimer();
    }

    /// <summary>Runs a function while the server processes no request, and then saves all accounts.</summary>
    /// <remarks>
    /// For work that does not come from a request, such as an incoming chat message. Waits until the server has finished its current work.
    /// </remarks>
    internal void Enter(Action work)
    {
        lock (stateLock)
        {
            work();
            SaveAccounts();
        }
    }

    /// <summary>Stops the scheduled actions and saves all accounts.</summary>
    /// <remarks>A new server can then continue with the same folder.</remarks>
    public void Dispose()
    {
        timer.DisposeAsync().AsTask().Wait(); // Waits, because a scheduled action may still be running.
        Enter(() => { }); // Saves once more: a disk that was full may have space again.
    }

    /// <summary>Carries out the scheduled actions that are due, and logs any exception.</summary>
    /// <remarks>Called on the timer's thread, where an unhandled exception would end the game.</remarks>
    void OnTimer()
    {
        try
        {
            Enter(RunDueActions);
        }
        catch (Exception error)
        {
            Log.Error(error, "what the others do meanwhile");
        }
    }

    /// <summary>Carries out all scheduled actions that are due, in the order of their time.</summary>
    /// <remarks>Each action uses its own planned time, which may be long ago.</remarks>
    void RunDueActions()
    {
        while (World.Acts.MinBy(act => act.Time) is { } act && act.Time <= Now)
        {
            World.Acts.Remove(act);
            try
            {
                ActionHandlers[act.Name](act);
            }
            catch (Exception error)
            {
                Log.Error(error, $"the act {act.Name} of {act.Who}");
            }
        }
        SetTimer();
    }

    /// <summary>Sets the timer to the time of the next scheduled action.</summary>
    internal void SetTimer()
    {
        if (World.Acts.Count > 0)
            timer.Change(TimeSpan.FromSeconds(Math.Clamp(World.Acts.Min(act => act.Time) - Now, 0, 86400)), Timeout.InfiniteTimeSpan);
    }

    WorldData ReadWorld() => Read<WorldData>(WorldFile) ?? new()
    {
        Tribes = [.. Content.People.Tribes.Select(tribe => ThriftCodec.FromBytes<TribeData>(ThriftCodec.ToBytes(tribe)))],
        Requests = [],
        Topics = [],
        Acts = [],
    };
}
