namespace Pellorin.Quests;

/// <summary>Says what to do.</summary>
public sealed class AlertQuestHint(string text, string icon) : QuestHint(HintType.alert, text, icon);
