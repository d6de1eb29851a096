namespace Pellorin.Protocol;

/// <summary>A notice on the coop channel; one can carry several news.</summary>
public partial class CoopMQTTNotification : Record
{
    [Optional(910)] public partial CoopShipProposal? NewChosenShipProposal { get; set; }
    [Optional(911)] public partial HarborShipData? NewChosenShipData { get; set; }
    [Optional(912)] public partial CoopShipProposal? AccomplishedShipProposal { get; set; }
    [Optional(913)] public partial CoopRewardData? CoopReward { get; set; }
}
