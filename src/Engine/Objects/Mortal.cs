namespace Pellorin.Engine;

/// <summary>Something that can be destroyed while others still hold it.</summary>
public abstract class Mortal
{
    public bool IsDestroyed { get; internal set; }
}

public static class MortalExtensions
{
    /// <summary>
    /// The object, or null once it is destroyed. Read held references through this: <c>?.</c>, <c>??</c> and
    /// <c>is null</c> know nothing of destruction.
    /// </summary>
    public static T? Alive<T>(this T? mortal) where T : Mortal => mortal is { IsDestroyed: false } ? mortal : null;
}
