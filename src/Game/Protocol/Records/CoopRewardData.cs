namespace Pellorin.Protocol;

/// <summary>
/// The points that the player's tribe has earned in a ship race between tribes, and for which the player has not collected the reward yet.
/// </summary>
public partial class CoopRewardData : Record
{
    [Required(895)] public partial int TribesMembersLevelsSumOnLastReward { get; set; }
    [Required(896)] public partial int TribesMembersLevelsAvgOnLastReward { get; set; }
    [Required(897)] public partial int UncollectedScore { get; set; }
    [Required(898)] public partial int AssignedToTribeId { get; set; }
    [Required(899)] public partial int AssignedToCoopId { get; set; }
}
