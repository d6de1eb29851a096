namespace Pellorin.Buildings;

/// <summary>A category of the build menu with its kinds, in the order of the assets data.</summary>
public sealed class MenuTypeData(int type) : List<MenuBuildingData>
{
    public int type { get; } = type;

    /// <summary>How many could be built now, all kinds together. Below 0 when the player has more than his level allows.</summary>
    public int numAvailables { get; set; }
}
