namespace Pellorin.Engine;

/// <summary>Runs the delayed and repeated calls of components. The calls of a destroyed component are canceled.</summary>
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

    /// <summary>Removes the calls of destroyed components, which would otherwise stay in memory until they are due.</summary>
    internal void RemoveDestroyed()
    {
        var left = waiting.UnorderedItems.Where(item => !item.Element.Owner.IsDestroyed).ToList();
        waiting.Clear();
        waiting.EnqueueRange(left);
    }

    internal void Run()
    {
        // Take out all due timers first. A call with delay 0 that is added by one of them has to wait for the next frame.
        while (waiting.TryPeek(out _, out var next) && next.Due <= App.Time)
            due.Add(waiting.Dequeue());
        foreach (var timer in due)
        {
            if (timer.IsDropped || timer.Owner.IsDestroyed)
                continue;
            if (timer.Interval > 0)
            {
                // After a long pause, a single call replaces all missed ones.
                timer.Due += timer.Interval;
                if (timer.Due <= App.Time)
                    timer.Due = App.Time + timer.Interval;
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

    /// <summary>Cancels this timer if it calls the given action. Returns whether the timer was canceled.</summary>
    public bool Drop(Action which) => call == which && (IsDropped = true);
}
