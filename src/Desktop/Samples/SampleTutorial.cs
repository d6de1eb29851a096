namespace Pellorin.Desktop;

/// <summary>What leads a new player, shown in the grown city.</summary>
static class SampleTutorial
{
    public static void Talk() => _ = ((MentorPopup)PopupManager.instance!.Add(PopupManager.PopupType.mentor)).ShowMessage("zebra_dialog");

    public static void PointAtButton() => TrainingManager2.instance!.showPointer("point_build_menu");

    public static void PointAtRabbit() => TrainingManager2.instance!.showPointer("point_first_rabbit");

    public static void ShowTask() => _ = TaskOverlay.instance!.ShowNewTask("task_build_zebra");

    /// <summary>Shows how something is done.</summary>
    public static void Explain(PopupManager.PopupType type) =>
        PopupManager.instance!.Add(type, new Dictionary<string, object> { ["state"] = TrainingAnimationPopup.animationState.collect });

    public static void Celebrate(int level)
    {
        Player.instance!.level = level;
        PopupManager.instance!.Add(PopupManager.PopupType.levelup);
    }
}
