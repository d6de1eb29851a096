using Pellorin.Buildings;
using Pellorin.Protocol;

namespace Pellorin.Trade;

/// <summary>Where caravans are loaded.</summary>
public sealed class Caravansary : Building
{
    public void Init(PortData data) => Init(data.BaseData);
}
