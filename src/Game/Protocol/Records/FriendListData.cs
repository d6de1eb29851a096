namespace Pellorin.Protocol;

/// <summary>The player's friends, and the players who joined the game because the player invited them.</summary>
public partial class FriendListData : Record
{
    [Required(130)] public partial List<InvitedPlayerRecord> InvitedPlayers { get; set; }
    [Required(131)] public partial List<PlayerRecord> FriendPlayers { get; set; }
}
