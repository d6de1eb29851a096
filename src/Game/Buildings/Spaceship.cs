namespace Pellorin.Buildings;

/// <summary>The ship that brought the first people here.</summary>
public sealed class Spaceship : Building;
