namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a building, open it, or make it glow while the player can do a task there.</summary>
public sealed class BuildingTrainingListener : ContainedKeyListener
{
    SelectGlowDecorator? taskGlow;

    public Building? building { get; set; }

    /// <summary>Shows or hides the glow that marks a building where the player can do the tutorial's current task.</summary>
    public void ShowTaskGlow(bool shows)
    {
        if (!shows)
        {
            taskGlow.Alive()?.SceneObject.Active = false;
            return;
        }
        taskGlow = taskGlow.Alive()
            ?? ResourceManager.InstantiatePrefab("_SelectGlowPrefab", ResourceManager.PrefabType.buildings)?.Get<SelectGlowDecorator>();
        if (taskGlow == null || building == null)
            return;
        taskGlow.SceneObject.Active = true;
        taskGlow.ChangeOwner(building);
        SceneObject.Add(taskGlow.SceneObject);
        taskGlow.Refresh(SelectGlowDecorator.AnimationType.tutorial);
    }

    protected override void OnStarted()
    {
        if (building == null)
            return;
        if ($"building{building.id}" is var own && !key.Contains(own))
            key.Add(own);
        building.Selected += Building_SelectedHandler;
        building.StateChanged += Building_StateChangedHandler;
        _navigator.OnPush += Navigator_PushHandler;
        if (TrainingManager.instance is { } training)
        {
            training.OnOpenBuilding += TrainingManager_OnOpenBuilding;
            training.StepChanged += TrainingManager_StepChangedHandler;
        }
        if (TrainingManager2.instance is { } script)
        {
            script.OnHintShowEvent += TrainingManager2_OnHintShowEvent;
            script.OnHintHideEvent += TrainingManager2_OnHintHideEvent;
        }
        base.OnStarted();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Navigator.instance?.OnPush -= Navigator_PushHandler;
        if (TrainingManager.instance is { } training)
        {
            training.OnOpenBuilding -= TrainingManager_OnOpenBuilding;
            training.StepChanged -= TrainingManager_StepChangedHandler;
        }
        if (TrainingManager2.instance is not { } script)
            return;
        script.OnHintShowEvent -= TrainingManager2_OnHintShowEvent;
        script.OnHintHideEvent -= TrainingManager2_OnHintHideEvent;
    }

    protected override void ShowArrow()
    {
        buttons.EnableDisabledButtons();
        buttons.DisableAllButtons();
        base.ShowArrow();
    }

    void Building_SelectedHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        if (!args.isSelected)
            return;
        ShowTaskGlow(false);
        OnStepFinished();
    }

    /// <summary>Hides the arrow when a screen opens to which the arrow does not lead, such as the page of another building.</summary>
    /// <remarks>Otherwise the buttons on that screen would stay disabled.</remarks>
    void Navigator_PushHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (!arrowExists || isTrainingManager2 || TrainingManager.IsLocked)
            return;
        buttons.EnableDisabledButtons();
        HideArrow();
    }

    void Building_StateChangedHandler(Building sender, BuildingEvent.StateArgs args)
    {
        if (arrowExists && args is { oldState: Building.State.opening, newState: Building.State.normal })
            OnStepFinished();
    }

    void TrainingManager_OnOpenBuilding(string type)
    {
        if (building is not { selected: false } closed || type != closed.typeString)
            return;
        Qeltlogger.Log($"open building matched and opening building. building name is: {type}");
        arrowExists = true;
        closed.Select(false);
    }

    void TrainingManager_StepChangedHandler(object sender, Events.TrainingEventArgs args)
    {
        if (args.newStep.type != TrainingStep.Types.task)
            ShowTaskGlow(false);
    }

    void TrainingManager2_OnHintShowEvent(string key)
    {
        if (this.key.Contains(key))
            ShowTaskGlow(true);
    }

    void TrainingManager2_OnHintHideEvent(string key)
    {
        if (!this.key.Contains(key))
            return;
        ShowTaskGlow(false);
        TrainingManager.instance?.CheckForTaskHint(); // The current task of the built-in tutorial may need the glow as well.
    }
}
