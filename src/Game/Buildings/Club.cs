using Pellorin.Protocol;

namespace Pellorin.Buildings;

/// <summary>The friends' building.</summary>
public sealed class Club : Building
{
    public List<InvitedPlayerRecord> invitees { get; } = [];
}
