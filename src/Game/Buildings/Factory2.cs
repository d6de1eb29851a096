/*
 * Holds a factory's data and derives its initial working state from the storage places in that
 * data.
 */
using Pellorin.Protocol;

namespace Pellorin.Buildings;

/// <summary>A building that turns items into others.</summary>
public class Factory2 : Building
{
    public FactoryData? data { get; private set; }

    public FactoryProduct.State workingState { get; protected set; }

    public Producer? producer { get; protected set; }

    public void Init(FactoryData factoryData)
    {
        data = factoryData;
        Init(factoryData.BaseData);
        // One place with status 4 (storageReady) is enough for ready; an empty StorageLine gives
        // wait.
        workingState = factoryData.StorageLine.Exists(place => place.Status == (int)FactoryProduct.State.storageReady)
            ? FactoryProduct.State.ready
            : FactoryProduct.State.wait;
    }
}
