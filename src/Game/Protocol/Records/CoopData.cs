namespace Pellorin.Protocol;

/// <summary>A ship race between tribes, in which the members of each tribe load ships together to earn points.</summary>
public partial class CoopData : Record
{
    [Required(881)] public partial int Id { get; set; } // 0 if there is no race.
    [Required(882)] public partial int StartTime { get; set; }
    [Required(883)] public partial int EndTime { get; set; }
    [Optional(889)] public partial List<CoopShipProposal>? ShipProposals { get; set; }
    [Optional(890)] public partial List<LightTribeRecord>? TribesInvolved { get; set; }
    // Not 0 if the player has changed the tribe since the race started, and so does not take part.
    [Optional(891)] public partial int PlayerSwitched { get; set; }
    [Optional(892)] public partial int LastShoutTime { get; set; }
    [Optional(893)] public partial int TribesMembersLevelsSumOnCoopStart { get; set; }
    [Optional(894)] public partial int TribesMembersLevelsAvgOnCoopStart { get; set; }
    [Optional(884)] public partial CoopRewardData? CoopReward { get; set; }
}
