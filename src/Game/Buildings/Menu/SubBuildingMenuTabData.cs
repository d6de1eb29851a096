namespace Pellorin.Buildings;

/// <summary>A tab within a category of the build menu, with the number of buildings on the tab that the player can still build.</summary>
/// <param name="subMenuIndex_Aka_Type">The number of the category.</param>
/// <param name="numAvailablesForTab">Always 0 for decorations, which are not counted.</param>
public sealed record SubBuildingMenuTabData(int subMenuIndex_Aka_Type, int tabIndex, int numAvailablesForTab);
