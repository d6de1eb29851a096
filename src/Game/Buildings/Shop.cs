namespace Pellorin.Buildings;

/// <summary>Sells gems and offers.</summary>
public sealed class Shop : Building;
