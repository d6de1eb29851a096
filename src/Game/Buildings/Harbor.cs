using Pellorin.Protocol;

namespace Pellorin.Buildings;

/// <summary>Where ships arrive.</summary>
public sealed class Harbor : Building
{
    public void Init(PortData data) => Init(data.BaseData);
}
