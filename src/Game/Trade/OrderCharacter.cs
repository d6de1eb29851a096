namespace Pellorin.Trade;

/// <summary>A customer on the board.</summary>
public sealed class OrderCharacter;
