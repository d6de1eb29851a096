namespace Pellorin.Quests;

/// <summary>How the player gets on with a quest.</summary>
/// <param name="hintIcon">A picture; "" if the hint has none of its own.</param>
public abstract class QuestHint(QuestHint.HintType hintType, string hintText, string hintIcon)
{
    public enum HintType { none = -1, camera, alert }

    public HintType hintType { get; } = hintType;
    public string hintText { get; } = hintText;
    public string hintIcon { get; } = hintIcon;
}
