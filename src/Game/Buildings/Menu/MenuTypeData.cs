namespace Pellorin.Buildings;

/// <summary>A category of the build menu, with its building types in the order of the assets data.</summary>
public sealed class MenuTypeData(int type) : List<MenuBuildingData>
{
    public int type { get; } = type;

    /// <summary>
    /// The number of buildings in this menu category that the player can still build now. Below 0 if the player has more than the current
    /// level allows.
    /// </summary>
    public int numAvailables { get; set; }
}
