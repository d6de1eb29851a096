namespace Pellorin.Buildings;

/// <summary>Where dealers sell their goods.</summary>
public sealed class TradeCenter : Building;
