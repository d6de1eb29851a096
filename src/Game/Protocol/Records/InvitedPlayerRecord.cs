namespace Pellorin.Protocol;

/// <summary>A player whom this player invited, with the steps of the reward.</summary>
public partial class InvitedPlayerRecord : Record
{
    [Required(120)] public partial int Id { get; set; } // Of the invitation, not of the player.
    [Required(121)] public partial string Name { get; set; }
    [Optional(124)] public partial int InvitationRewardGems { get; set; }
    [Optional(125)] public partial int InvitationRewardCollectPhase { get; set; } // Steps collected.
    [Optional(126)] public partial int InvitedPlayerPhase { get; set; } // Steps opened.
    [Optional(127), Secret] public partial string? PhotoUrl { get; set; }
    [Optional(128)] public partial int Level { get; set; }
    [Optional(129)] public partial int PlayerId { get; set; }
}
