namespace Pellorin.Quests;

/// <summary>A hint that explains to the player in a text how to continue with a quest.</summary>
public sealed class AlertQuestHint(string text, string icon) : QuestHint(HintType.alert, text, icon);
