namespace Pellorin.Social;

/// <summary>A ship that tribes can choose in the ship race, and whether the player waits for the server to assign this ship.</summary>
public sealed record ShipItemRendererData(CoopShipProposal shipProposal, bool waitingMode);
