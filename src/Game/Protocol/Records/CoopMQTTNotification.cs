namespace Pellorin.Protocol;

/// <summary>A live message about the current tribe race. One message can contain several changes.</summary>
public partial class CoopMQTTNotification : Record
{
    [Optional(910)] public partial CoopShipProposal? NewChosenShipProposal { get; set; }
    [Optional(911)] public partial HarborShipData? NewChosenShipData { get; set; }
    [Optional(912)] public partial CoopShipProposal? AccomplishedShipProposal { get; set; }
    [Optional(913)] public partial CoopRewardData? CoopReward { get; set; }
}
