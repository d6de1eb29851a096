namespace Pellorin.Buildings;

/// <summary>The numbers of the build menu's categories, as they are used in <see cref="BuildingsRules.menuType"/>.</summary>
public static class MenuTabs
{
    public const int Land = -2, Homes = 0, Food = 1, Animals = 2, Labs = 3, Wonders = 4, Decorations = 5;
}
