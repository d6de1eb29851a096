namespace Pellorin.Engine;

/// <summary>
/// Methods to raise events and to change their subscribers. An error in one subscriber is logged, and the next subscribers still run.
/// </summary>
public static class Subscribers
{
    /// <summary>Calls every subscriber of an event, in the order of subscription, and logs their errors.</summary>
    /// <remarks>Handlers that are added or removed during these calls take effect the next time.</remarks>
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

    /// <summary>Subscribes a handler to an event unless it is subscribed already.</summary>
    public static void AddOnce<T>(ref T? handlers, T? handler) where T : Delegate
    {
        if (handler != null && handlers?.GetInvocationList().Contains(handler) != true)
            handlers = (T)Delegate.Combine(handlers, handler);
    }

    public static void Remove<T>(ref T? handlers, T? handler) where T : Delegate => handlers = (T?)Delegate.Remove(handlers, handler);
}
