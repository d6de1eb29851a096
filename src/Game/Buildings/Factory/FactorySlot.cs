namespace Pellorin.Buildings;

/// <summary>A place of a factory, as its screen shows it.</summary>
public sealed record FactorySlot(FactorySlot.State state, FactoryProduct? product = null)
{
    /// <summary>The numbers sort places behind those whose item has a start time.</summary>
    public enum State { full = 0, free = 2147483547, locked = 2147483647 }

    public int startTime => product?.startTime ?? int.MaxValue;

    public int finishTime => product?.finishTime ?? int.MaxValue;
}
