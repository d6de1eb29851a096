namespace Pellorin.Social;

/// <summary>The sum of something that a player has done in all his time.</summary>
/// <param name="Label">A text's key.</param>
/// <param name="Value">-1 is unknown.</param>
public sealed record PlayerProfileExtensionItem(string Label, int Value);
