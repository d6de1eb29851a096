namespace Pellorin.Buildings;

/// <summary>Stands for a kind that this version of the game does not know.</summary>
public sealed class UnknownBuilding : Building;
