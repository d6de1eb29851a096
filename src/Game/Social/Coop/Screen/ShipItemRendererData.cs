namespace Pellorin.Social;

/// <param name="waitingMode">The player has just asked for it.</param>
public sealed record ShipItemRendererData(CoopShipProposal shipProposal, bool waitingMode);
