namespace Pellorin.Protocol;

/// <summary>The score that a tribe has reached in a race, for which the player has not collected the reward yet.</summary>
public partial class CoopRewardData : Record
{
    [Required(895)] public partial int TribesMembersLevelsSumOnLastReward { get; set; }
    [Required(896)] public partial int TribesMembersLevelsAvgOnLastReward { get; set; }
    [Required(897)] public partial int UncollectedScore { get; set; }
    [Required(898)] public partial int AssignedToTribeId { get; set; }
    [Required(899)] public partial int AssignedToCoopId { get; set; }
}
