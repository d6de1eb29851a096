using System.Reflection;

namespace Pellorin.Core;

/// <summary>Forwards an event to a subscriber without keeping the subscriber in memory.</summary>
/// <remarks>
/// Subscribe <see cref="Handler"/> to the event in place of the subscriber's own method. The method must be a member of the subscriber. A
/// lambda can belong to a hidden object, which would be garbage-collected immediately.
/// </remarks>
public sealed class WeakEventHandler<TArgs>(EventHandler<TArgs> callback)
{
    readonly WeakReference<object?> _targetReference = new(callback.Target);
    readonly MethodInfo _method = callback.Method;

    public void Handler(object? sender, TArgs e)
    {
        if (_targetReference.TryGetTarget(out var target))
            _method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, [sender, e], null);
    }
}
