namespace Pellorin.Buildings;

/// <summary>A square of land that the player can buy. Until then, it is shown as empty space.</summary>
public sealed class Obstacle : Land;
