namespace Pellorin.Quests;

/// <summary>The base class for hints that show the player how to continue with a quest.</summary>
/// <param name="hintType">What a click on the quest does: move the camera or show a text.</param>
/// <param name="hintIcon">The name of the hint's icon, or an empty string if it has none.</param>
public abstract class QuestHint(QuestHint.HintType hintType, string hintText, string hintIcon)
{
    public enum HintType { none = -1, camera, alert }

    public HintType hintType { get; } = hintType;
    public string hintText { get; } = hintText;
    public string hintIcon { get; } = hintIcon;
}
