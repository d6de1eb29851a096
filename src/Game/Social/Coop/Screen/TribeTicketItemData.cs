namespace Pellorin.Social;

/// <summary>A tribe that takes part in the ship race, and the color that marks its ships.</summary>
public sealed record TribeTicketItemData(string tribeName, Color color);
