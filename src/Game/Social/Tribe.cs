using Pellorin.Protocol;
using Pellorin.Scripting;

namespace Pellorin.Social;

/// <summary>The player's own tribe. The rules read it as "_player.tribe".</summary>
public sealed class Tribe : IContext
{
    /// <summary>As <see cref="PlayerRecord.TribeRole"/> says.</summary>
    public enum TribeRole { NONE, MEMBER, ELDER, CREATOR }

    readonly Context context;

    public Tribe() => context = new Context(this);

    /// <summary>Absent while the player has no tribe.</summary>
    public TribeData? tribeData { get; internal set; }

    public Variant getVariable(string name) => context.getVariable(name);

    public void setVariable(string name, Variant value) => context.setVariable(name, value);
}
