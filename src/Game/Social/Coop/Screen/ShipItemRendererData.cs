namespace Pellorin.Social;

/// <summary>A ship that tribes can choose in the ship race, and whether the player waits for the server to assign this ship.</summary>
/// <param name="shipProposal">The ship with its products and its score.</param>
/// <param name="waitingMode">Whether the player has just chosen the ship and the server has not answered yet.</param>
public sealed record ShipItemRendererData(CoopShipProposal shipProposal, bool waitingMode);
