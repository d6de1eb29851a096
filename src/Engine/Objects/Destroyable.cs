namespace Pellorin.Engine;

/// <summary>An object that can be destroyed while other code still refers to it.</summary>
public abstract class Destroyable
{
    public bool IsDestroyed { get; internal set; }
}

public static class DestroyableExtensions
{
    /// <summary>Returns the object, or null if it has been destroyed.</summary>
    /// <remarks>
    /// Read stored references through this method, because <c>?.</c>, <c>??</c> and <c>is null</c> do not detect destroyed objects.
    /// </remarks>
    public static T? Alive<T>(this T? mortal) where T : Destroyable => mortal is { IsDestroyed: false } ? mortal : null;
}
