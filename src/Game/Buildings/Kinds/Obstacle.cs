namespace Pellorin.Buildings;

/// <summary>A square of land that the player can buy, and that looks like empty space until then.</summary>
public sealed class Obstacle : Land;
