namespace Pellorin.Desktop;

/// <summary>Shows the parts of the tutorial, such as the mentor and the arrows, in a city that is already large.</summary>
static class SampleTutorial
{
    public static void Talk() => ((MentorPopup)PopupManager.instance!.Add(PopupManager.PopupType.mentor)).ShowMessage("zebra_dialog")
        .LogFailure(nameof(SampleTutorial));

    public static void PointAtButton() => TrainingManager2.instance!.showPointer("point_build_menu");

    public static void PointAtRabbit() => TrainingManager2.instance!.showPointer("point_first_rabbit");

    public static void ShowTask() => TaskOverlay.instance!.ShowNewTask("task_build_zebra").LogFailure(nameof(SampleTutorial));

    /// <summary>Opens a popup with an animation that explains how to play, such as how to harvest a field.</summary>
    public static void Explain(PopupManager.PopupType type) =>
        PopupManager.instance!.Add(type, new Dictionary<string, object> { ["state"] = TrainingAnimationPopup.animationState.collect });

    public static void Celebrate(int level)
    {
        Player.instance!.level = level;
        PopupManager.instance!.Add(PopupManager.PopupType.levelup);
    }
}
