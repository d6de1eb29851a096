namespace Pellorin.Buildings;

/// <summary>The tribe's house.</summary>
public sealed class TribeBuilding : Building;
