namespace Pellorin.Buildings;

/// <summary>A slot in a factory's queue or on its shelf for finished items, as the factory's screen shows it.</summary>
public sealed record FactorySlot(FactorySlot.State state, FactoryProduct? product = null)
{
    /// <summary>Whether a factory slot holds an item, is free, or has to be bought first.</summary>
    /// <remarks>
    /// The values of empty slots are larger than any start time in seconds. The game does not sort by them, but by start time.
    /// </remarks>
    public enum State { full = 0, free = 2147483547, locked = 2147483647 }

    public int startTime => product?.startTime ?? int.MaxValue;

    public int finishTime => product?.finishTime ?? int.MaxValue;
}
