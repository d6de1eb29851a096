namespace Pellorin.Buildings;

/// <summary>Land that can be bought. Until then its square is empty space.</summary>
public sealed class Obstacle : Land;
