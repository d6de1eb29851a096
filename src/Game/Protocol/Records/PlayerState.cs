namespace Pellorin.Protocol;

/// <summary>The player's two currencies when a batch was sent.</summary>
public partial class PlayerState : Record
{
    [Required(940)] public partial int Pearl { get; set; } // Gems.
    [Required(941)] public partial int Money { get; set; }

    public PlayerState(Player player) : this(player.pearl, player.money)
    {
    }
}
