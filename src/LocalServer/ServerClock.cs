namespace Pellorin.LocalServer;

/// <summary>
/// The server's time. It never runs backwards: what was done while the machine's clock was ahead would stand still until that
/// day. A machine's clock that was set back is left behind, until a later server finds that it has caught up. Any thread may ask.
/// </summary>
sealed class ServerClock
{
    /// <summary>In seconds. A clock that is right again may lack as much.</summary>
    const int Moment = 5;

    readonly TimeProvider machine;
    readonly long start;
    readonly Lock clockLock = new();
    DateTimeOffset begin; // the time at the start, as far as the machine's clock tells by now

    /// <param name="last">What the last server knew to be the time, in seconds.</param>
    /// <param name="ahead">By how many seconds that server was ahead of the machine's clock.</param>
    public ServerClock(TimeProvider machine, int last, int ahead)
    {
        (this.machine, begin, start) = (machine, machine.GetUtcNow(), machine.GetTimestamp());
        var missing = last - begin.ToUnixTimeSeconds();
        if (missing > 0)
            begin += TimeSpan.FromSeconds(missing > Moment ? Math.Max(missing, ahead) : missing);
    }

    public DateTimeOffset Now
    {
        get
        {
            lock (clockLock)
            {
                var clock = machine.GetUtcNow();
                var running = machine.GetElapsedTime(start); // after the clock: a wait between the two is no jump
                if (clock - running > begin)
                    begin = clock - running; // it was set ahead, or the machine has slept
                return begin + running;
            }
        }
    }

    /// <summary>By how many seconds it is ahead of the machine's clock.</summary>
    public int Ahead => (int)Math.Round((Now - machine.GetUtcNow()).TotalSeconds);
}
