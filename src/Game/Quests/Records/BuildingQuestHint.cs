namespace Pellorin.Quests;

/// <summary>A hint that leads the player to a building of the type that a quest requires.</summary>
public sealed class BuildingQuestHint(QuestHint.HintType hintType, MapElement.Type type, string hintText, string hintTextNotReadyYet,
    string hintTextBuildFromMenu) : QuestHint(hintType, hintText, "")
{
    public MapElement.Type buildingType { get; } = type;
    public string hintTextNotReadyYet { get; } = hintTextNotReadyYet;
    public string hintTextBuildFromMenu { get; } = hintTextBuildFromMenu;
}
