namespace Pellorin.Quests;

/// <summary>Points at a kind of building.</summary>
public sealed class BuildingQuestHint(QuestHint.HintType hintType, MapElement.Type type, string hintText, string hintTextNotReadyYet,
    string hintTextBuildFromMenu) : QuestHint(hintType, hintText, "")
{
    public MapElement.Type buildingType { get; } = type;
    public string hintTextNotReadyYet { get; } = hintTextNotReadyYet;
    public string hintTextBuildFromMenu { get; } = hintTextBuildFromMenu;
}
