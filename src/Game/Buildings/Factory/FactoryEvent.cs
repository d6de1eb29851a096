/*
 * Gives a factory's events their signatures: each handler receives a Factory2 as sender, and a
 * state change also carries the old and new state.
 */
namespace Pellorin.Buildings;

/// <summary>The delegates and arguments of a factory's events.</summary>
public static class FactoryEvent
{
    public delegate void WorkingStateChangeHandler(Factory2 sender, FactoryStateArgs args);

    public delegate void DataUpdateHandler(Factory2 sender);

    public delegate void StorageFullHandler(Factory2 sender);

    public sealed record FactoryStateArgs(FactoryProduct.State oldState, FactoryProduct.State newState);
}
