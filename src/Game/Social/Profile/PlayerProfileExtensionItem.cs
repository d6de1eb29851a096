namespace Pellorin.Social;

/// <summary>A total in a player's profile, such as the number of completed orders.</summary>
/// <param name="Label">The key of the text that describes the total.</param>
/// <param name="Value">The total, or -1 if it is unknown.</param>
public sealed record PlayerProfileExtensionItem(string Label, int Value);
