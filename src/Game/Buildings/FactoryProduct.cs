namespace Pellorin.Buildings;

/// <summary>An item in a factory.</summary>
public sealed class FactoryProduct
{
    public enum State { free, wait, busy, ready, storageReady, storageFree }
}
