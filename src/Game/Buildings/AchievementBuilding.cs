namespace Pellorin.Buildings;

/// <summary>Holds the player's trophies.</summary>
public sealed class AchievementBuilding : Building;
