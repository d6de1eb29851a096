using Pellorin.Protocol;

namespace Pellorin.Buildings;

/// <summary>A building that turns items into others.</summary>
public class Factory2 : Building
{
    public FactoryProduct.State workingState { get; protected set; }
    public Producer? producer { get; protected set; }

    public void Init(FactoryData factoryData) => Init(factoryData.BaseData);
}
