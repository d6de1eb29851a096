namespace Pellorin.Tutorial;

/// <summary>Marks a button, or a building's card in the build menu, while the player needs it for the tutorial's current task.</summary>
public sealed class TrainingHintListener : BaseTrainingListener
{
    /// <summary>
    /// The marks that are visible only while the player needs this button, or this card in the build menu, for the tutorial's current task.
    /// </summary>
    public SceneObject[] hintObjects { get; set; } = [];

    /// <summary>
    /// Creates a small image of the mentor's head, which is visible only while the player needs the marked button for the tutorial's
    /// current task.
    /// </summary>
    public SceneObject BuildMark(Box box)
    {
        var mark = new SceneObject("TaskMark", box, active: false)
        {
            Kit.Picture("slot"), new SceneObject("Picture", Box.Fill(6)) { Kit.Picture("mentor-head") },
        };
        hintObjects = [mark];
        return mark;
    }

    /// <summary>Sets the building types for which the mark appears when the tutorial asks the player to build such a building.</summary>
    public void ListenFor(params IEnumerable<MenuBuildingData> kinds)
    {
        key.Clear();
        key.AddRange(kinds.Select(kind => "task_build_" + kind.rules.name));
        UpdateStateWithCurrentTutorialStep();
    }

    public void UpdateStateWithCurrentTutorialStep()
    {
        if (TrainingManager.instance is { } training)
            UpdateHintState(training.currentStepKey);
    }

    protected override Task OnLoaderKilled()
    {
        if (TrainingManager2.instance is { } script)
        {
            script.OnHintShowEvent += TrainingManager2_OnHintShowEvent;
            script.OnHintHideEvent += TrainingManager2_OnHintHideEvent;
        }
        Delay(StartWorking, 0.1f);
        return base.OnLoaderKilled();
    }

    protected override void OnActivated() => UpdateStateWithCurrentTutorialStep();

    protected override void OnDestroyed()
    {
        if (TrainingManager.instance is { } training)
            training.StepChanged -= TrainingManager_StepChangedHandler;
        if (TrainingManager2.instance is not { } script)
            return;
        script.OnHintShowEvent -= TrainingManager2_OnHintShowEvent;
        script.OnHintHideEvent -= TrainingManager2_OnHintHideEvent;
    }

    void StartWorking()
    {
        if (TrainingManager.instance is not { } training)
            return;
        training.StepChanged += TrainingManager_StepChangedHandler;
        UpdateHintState(training.currentStepKey);
    }

    void TrainingManager_StepChangedHandler(object sender, Events.TrainingEventArgs args) => UpdateHintState(args.newStep.key);

    void TrainingManager2_OnHintShowEvent(string key)
    {
        if (this.key.Contains(key))
            SetHintsActive(true);
    }

    /// <summary>
    /// Hides the mark when the scripted tutorial no longer needs it, unless the current task of the built-in tutorial needs it as well.
    /// </summary>
    void TrainingManager2_OnHintHideEvent(string key)
    {
        if (this.key.Contains(key))
            UpdateStateWithCurrentTutorialStep();
    }

    /// <summary>
    /// Shows the mark if the tutorial step with the given key needs this button, or this card in the build menu, and hides the mark
    /// otherwise.
    /// </summary>
    /// <remarks>The mark also appears for the scripted tutorial, which may have requested it before this object became visible.</remarks>
    void UpdateHintState(string key) =>
        SetHintsActive(this.key.Contains(key) || TrainingManager2.instance is { } script && this.key.Contains(script.lastHintKey));

    void SetHintsActive(bool active)
    {
        foreach (var hint in hintObjects)
            hint.Alive()?.Active = active;
    }
}
