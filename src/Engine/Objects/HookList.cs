namespace Pellorin.Engine;

/// <summary>Calls one type of hook, such as the hook for each frame, on all active components that implement it.</summary>
/// <remarks>
/// Components that are no longer active are removed during a round of calls. Components that are added during a round are called from the
/// next round on.
/// </remarks>
sealed class HookList<T>(int number, Action<T> call) where T : class
{
    readonly List<(Component Component, T Hook)> entries = [];

    public void Add(Component component)
    {
        if (component is not T hook || (component.ListedIn & 1 << number) != 0)
            return;
        component.ListedIn |= 1 << number;
        entries.Add((component, hook));
    }

    public void Call()
    {
        var kept = 0;
        var count = entries.Count;
        for (var i = 0; i < count; i++)
        {
            var (component, hook) = entries[i];
            if (component is { IsActive: false } or { IsDestroyed: true })
            {
                component.ListedIn &= ~(1 << number);
                continue;
            }
            entries[kept++] = entries[i];
            if (!component.IsStarted)
                continue;
            try
            {
                call(hook);
            }
            catch (Exception error)
            {
                Log.Error(error, component);
            }
        }
        entries.RemoveRange(kept, count - kept);
    }
}
