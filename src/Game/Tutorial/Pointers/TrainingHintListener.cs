namespace Pellorin.Tutorial;

/// <summary>Marks what the current task of the tutorial needs.</summary>
public sealed class TrainingHintListener : BaseTrainingListener
{
    /// <summary>What shows only while the task is the current step.</summary>
    public SceneObject[] hintObjects { get; set; } = [];

    /// <summary>The mentor's head: this is what she talks about.</summary>
    public SceneObject BuildMark(Box box)
    {
        var mark = new SceneObject("TaskMark", box, active: false) { Kit.Picture("slot"), new SceneObject("Picture", Box.Fill(6)) { Kit.Picture("mentor-head") } };
        hintObjects = [mark];
        return mark;
    }

    /// <summary>Answers to the tasks that want one of these to be built. Who is to open one has to build it first.</summary>
    public void ListenFor(params IEnumerable<MenuBuildingData> kinds)
    {
        key.Clear();
        foreach (var kind in kinds)
        {
            key.Add("task_build_" + kind.rules.name);
            if (kind.numExists == 0)
                key.AddRange(["task_open_" + kind.rules.name, $"task_open_{kind.rules.name}_2"]);
        }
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

    /// <summary>The other tutorial's task may want the same.</summary>
    void TrainingManager2_OnHintHideEvent(string key)
    {
        if (this.key.Contains(key))
            UpdateStateWithCurrentTutorialStep();
    }

    /// <summary>What the script has marked may have come into view only now.</summary>
    void UpdateHintState(string key) =>
        SetHintsActive(this.key.Contains(key) || TrainingManager2.instance is { } script && this.key.Contains(script.lastHintKey));

    void SetHintsActive(bool active)
    {
        foreach (var hint in hintObjects)
            hint.Alive()?.Active = active;
    }
}
