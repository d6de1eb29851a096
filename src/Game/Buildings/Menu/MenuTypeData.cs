namespace Pellorin.Buildings;

/// <summary>A category of the build menu, with its building types.</summary>
/// <remarks>The types are in the order of the assets data.</remarks>
public sealed class MenuTypeData(int type) : List<MenuBuildingData>
{
    public int type { get; } = type;

    /// <summary>The number of buildings in this menu category that the player can still build now.</summary>
    /// <remarks>The number is below 0 if the player has more buildings than the current level allows.</remarks>
    public int numAvailables { get; set; }
}
