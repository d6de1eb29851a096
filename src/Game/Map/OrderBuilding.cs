using Pellorin.Buildings;

namespace Pellorin.Map;

/// <summary>Where travellers hang their orders.</summary>
public sealed class OrderBuilding : Building;
