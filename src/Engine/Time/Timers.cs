namespace Pellorin.Engine;

/// <summary>Delayed and repeating calls. They belong to a component and die with it.</summary>
sealed class Timers
{
    readonly PriorityQueue<Timer, (double Due, long Number)> waiting = new();
    readonly List<Timer> due = [];
    long count;

    internal void Add(Component owner, Action call, float seconds, float interval)
    {
        if (owner.IsDestroyed)
            return;
        var timer = new Timer(owner, call, interval) { Due = App.Time + Math.Max(0, seconds) };
        (owner.Timers ??= []).Add(timer);
        waiting.Enqueue(timer, (timer.Due, count++));
    }

    internal void Run()
    {
        // taken out first, so that a call with delay 0 made now waits for the next frame
        while (waiting.TryPeek(out _, out var next) && next.Due <= App.Time)
            due.Add(waiting.Dequeue());
        foreach (var timer in due)
        {
            if (timer.IsDropped || timer.Owner.IsDestroyed)
                continue;
            if (timer.Interval > 0)
            {
                // after a long gap one call makes up for all that were missed
                timer.Due = Math.Max(timer.Due + timer.Interval, App.Time);
                waiting.Enqueue(timer, (timer.Due, count++));
            }
            else
                timer.Owner.Timers!.Remove(timer);
            try
            {
                timer.Call();
            }
            catch (Exception error)
            {
                Log.Error(error, timer.Owner);
            }
        }
        due.Clear();
    }
}

sealed class Timer(Component owner, Action call, float interval)
{
    public Component Owner => owner;
    public Action Call => call;
    public float Interval => interval;
    public double Due { get; set; }
    public bool IsDropped { get; private set; }

    /// <summary>Drops this timer if it runs that call; tells whether it does.</summary>
    public bool Drop(Action which) => call == which && (IsDropped = true);
}
