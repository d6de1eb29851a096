namespace Pellorin.Protocol;

/// <summary>The player's gems and money, which the client sends to the server with each batch of the player's actions.</summary>
public partial class PlayerState : Record
{
    [Required(940)] public partial int Pearl { get; set; } // The number of gems.
    [Required(941)] public partial int Money { get; set; }

    public PlayerState(Player player) : this(player.pearl, player.money)
    {
    }
}
