namespace Pellorin.Buildings;

/// <summary>The categories of the build menu, as <see cref="BuildingsRules.menuType"/> numbers them.</summary>
public static class MenuTabs
{
    public const int Land = -2, Homes = 0, Food = 1, Animals = 2, Labs = 3, Wonders = 4, Decorations = 5;
}
