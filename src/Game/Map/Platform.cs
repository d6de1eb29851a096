using Pellorin.Buildings;

namespace Pellorin.Map;

/// <summary>A square of the city's land, which floats in space.</summary>
public sealed class Platform : Building;
