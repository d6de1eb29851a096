using System.Reflection;

namespace Pellorin.Core;

/// <summary>
/// Listens for a subscriber without keeping it alive: subscribe <see cref="Handler"/> in place of the subscriber's own
/// method. The method must be the subscriber's member; a lambda's hidden object dies at once.
/// </summary>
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
