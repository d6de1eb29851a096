namespace Pellorin.Protocol;

/// <summary>
/// A player who joined the game because the user invited them, with the user's progress towards the reward for the invitation.
/// </summary>
public partial class InvitedPlayerRecord : Record
{
    [Required(120)] public partial int Id { get; set; } // The id of the invitation, not of the player.
    [Required(121)] public partial string Name { get; set; }
    [Optional(124)] public partial int InvitationRewardGems { get; set; }
    // The number of steps for which the user has collected the reward.
    [Optional(125)] public partial int InvitationRewardCollectPhase { get; set; }
    [Optional(126)] public partial int InvitedPlayerPhase { get; set; } // The number of reward steps that the invited player has reached.
    [Optional(127), Secret] public partial string? PhotoUrl { get; set; }
    [Optional(128)] public partial int Level { get; set; }
    [Optional(129)] public partial int PlayerId { get; set; }
}
