namespace Pellorin.Protocol;

/// <summary>A message with which the server reports changes in the current ship race between tribes while the game is running.</summary>
public partial class CoopMQTTNotification : Record
{
    [Optional(910)] public partial CoopShipProposal? NewChosenShipProposal { get; set; }
    [Optional(911)] public partial HarborShipData? NewChosenShipData { get; set; }
    [Optional(912)] public partial CoopShipProposal? AccomplishedShipProposal { get; set; }
    [Optional(913)] public partial CoopRewardData? CoopReward { get; set; }
}
