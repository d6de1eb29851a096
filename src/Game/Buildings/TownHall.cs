namespace Pellorin.Buildings;

/// <summary>Shows what the player has achieved.</summary>
public sealed class TownHall : Building;
