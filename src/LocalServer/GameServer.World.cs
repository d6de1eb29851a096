namespace Pellorin.LocalServer;

// What happens without a request: others act, and messages pass.
public partial class GameServer : IDisposable
{
    const string WorldFile = "world";

    readonly ITimer timer;

    /// <summary>What made-up players can do, each under a name that <see cref="Plan"/> takes.</summary>
    public Dictionary<string, Action<Act>> Acts { get; } = [];

    public WorldData World { get; }

    /// <summary>Lets somebody do something later, also when the server does not run then.</summary>
    /// <param name="about">The id of what it is about.</param>
    /// <param name="time">In seconds.</param>
    public void Plan(string name, long about, int time, int who = 0, string? text = null)
    {
        World.Acts.Add(new(time, name, who, about, ++World.LastNumber) { Text = text });
        WakeInTime();
    }

    /// <summary>Does what does not come as a request, such as a message, after what is being done.</summary>
    internal void Enter(Action work)
    {
        lock (stateLock)
        {
            work();
            SaveAccounts();
        }
    }

    /// <summary>No more acts. Another server may go on with what this one has kept.</summary>
    public void Dispose()
    {
        timer.DisposeAsync().AsTask().Wait(); // some act may be on its way
        Enter(() => { }); // there may be room on the disk again
    }

    /// <summary>Nobody else would catch what fails on the timer's thread: it would end the game.</summary>
    void WakeUp()
    {
        try
        {
            Enter(CarryOut);
        }
        catch (Exception error)
        {
            Log.Error(error, "what the others do meanwhile");
        }
    }

    /// <summary>Each at its own time, which may be long ago.</summary>
    void CarryOut()
    {
        while (World.Acts.MinBy(act => act.Time) is { } act && act.Time <= Now)
        {
            World.Acts.Remove(act);
            try
            {
                Acts[act.Name](act);
            }
            catch (Exception error)
            {
                Log.Error(error, $"the act {act.Name} of {act.Who}");
            }
        }
        WakeInTime();
    }

    /// <summary>For the next act.</summary>
    internal void WakeInTime()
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
