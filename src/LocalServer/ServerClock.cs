namespace Pellorin.LocalServer;

/// <summary>The server's time. It never runs backwards, even if the computer's clock is set back. Any thread may read it.</summary>
/// <remarks>
/// If the computer's clock was ahead for a while, saved times lie in the future. If the server's time then jumped back, everything would
/// stand still until those times. So the server stays ahead of the corrected clock, until a later server finds that the clock has caught
/// up.
/// </remarks>
sealed class ServerClock
{
    /// <summary>
    /// The number of seconds by which the computer's clock may be behind the last saved time before the server assumes that the clock was
    /// set back.
    /// </summary>
    const int Tolerance = 5;

    readonly TimeProvider machine;
    readonly long start;
    readonly Lock clockLock = new();
    DateTimeOffset begin; // The server's time when it was started. Corrected if the computer's clock turns out to be ahead.

    /// <param name="machine">The computer's clock.</param>
    /// <param name="last">The last time that an earlier server has saved, in seconds.</param>
    /// <param name="ahead">The number of seconds by which the earlier server was ahead of the computer's clock.</param>
    public ServerClock(TimeProvider machine, int last, int ahead)
    {
        (this.machine, begin, start) = (machine, machine.GetUtcNow(), machine.GetTimestamp());
        var missing = last - begin.ToUnixTimeSeconds();
        if (missing > 0)
            begin += TimeSpan.FromSeconds(missing > Tolerance ? Math.Max(missing, ahead) : missing);
    }

    public DateTimeOffset Now
    {
        get
        {
            lock (clockLock)
            {
                var clock = machine.GetUtcNow();
                // Must be read after the clock. Otherwise a pause between the two lines would look like a jump of the clock.
                var running = machine.GetElapsedTime(start);
                if (clock - running > begin)
                    begin = clock - running; // The computer's clock was set ahead, or the computer has slept.
                return begin + running;
            }
        }
    }

    /// <summary>The number of seconds by which the server's time is ahead of the computer's clock.</summary>
    public int Ahead => (int)Math.Round((Now - machine.GetUtcNow()).TotalSeconds);
}
