using Pellorin.Buildings;
using Pellorin.Protocol;

namespace Pellorin.Trade;

/// <summary>Where caravans are loaded.</summary>
public sealed class Caravansary : Building
{
    /// <summary>Caravans bring more for some hours.</summary>
    public bool boostEnabled => GetVariable(nameof(boostEnabled)).AsInt == 1;

    /// <summary>Built and in use.</summary>
    public bool IsOpened() => state == State.normal && level == 1;

    public void Init(PortData data) => Init(data.BaseData);
}
