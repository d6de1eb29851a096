namespace Pellorin.Buildings;

/// <summary>What makes the city pretty: decorations and floors.</summary>
public sealed class Decorative : Building;
