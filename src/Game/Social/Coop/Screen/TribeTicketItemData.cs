namespace Pellorin.Social;

/// <summary>A tribe in the race, and the colour by which its ships are known.</summary>
public sealed record TribeTicketItemData(string tribeName, Color color);
