namespace Pellorin.Quests;

/// <summary>A hint for a quest that explains to the player in a text what to do.</summary>
public sealed class AlertQuestHint(string text, string icon) : QuestHint(HintType.alert, text, icon);
