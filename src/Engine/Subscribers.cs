namespace Pellorin.Engine;

/// <summary>How events are raised in the game: an error in one subscriber is logged, and the next ones still run.</summary>
public static class Subscribers
{
    /// <summary>Calls each subscriber in the order of subscription. Those that come or go meanwhile change nothing in this round.</summary>
    public static void Raise<T>(this T? handlers, Action<T> call) where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                call(handler);
            }
            catch (Exception error)
            {
                Log.Error(error, $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}");
            }
        }
    }

    /// <summary>Subscribes a handler unless it already is.</summary>
    public static void AddOnce<T>(ref T? handlers, T? handler) where T : Delegate
    {
        if (handler != null && handlers?.GetInvocationList().Contains(handler) != true)
            handlers = (T)Delegate.Combine(handlers, handler);
    }

    public static void Remove<T>(ref T? handlers, T? handler) where T : Delegate => handlers = (T?)Delegate.Remove(handlers, handler);
}
