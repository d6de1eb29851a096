namespace Pellorin.Buildings;

/// <summary>A tab of one of the build menu's categories.</summary>
/// <param name="subMenuIndex_Aka_Type">The category.</param>
/// <param name="tabIndex">The tab's number in it.</param>
/// <param name="numAvailablesForTab">How many things of the tab could be built now. Nobody counts decorations: 0.</param>
public sealed record SubBuildingMenuTabData(int subMenuIndex_Aka_Type, int tabIndex, int numAvailablesForTab);
