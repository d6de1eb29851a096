namespace Pellorin.Tutorial;

/// <summary>
/// Shows the tutorial's arrow at a button or map element, and reports to the tutorial when the player has followed the arrow.
/// </summary>
public class TrainingFocusListener : BaseTrainingListener
{
    public enum ArrowType { UI, World, Delivery }

    public ArrowType arrowType { get; set; }

    /// <summary>An additional distance of the tutorial's arrow from its normal position at a button, in design units.</summary>
    /// <remarks>Arrows at map elements ignore this value.</remarks>
    public Vector3 arrowLoacalPosition { get; set; }

    /// <summary>Whether the tutorial's arrow at this object is visible.</summary>
    /// <remarks>Also true, without an arrow, for a building that the tutorial itself is opening.</remarks>
    public bool arrowExists { get; protected set; }

    /// <summary>Whether the current tutorial step comes from the server's JavaScript program, and not from the built-in tutorial.</summary>
    public bool isTrainingManager2 { get; private set; }

    /// <summary>The key of the tutorial step for which this object last showed its arrow.</summary>
    public string stepKey { get; protected set; } = "";

    public BaseArrow? arrow { get; private set; }

    protected static ButtonInteractionSetter buttons => GUIUtils.buttonInteractionSetter;

    /// <summary>Shows the tutorial's arrow at this object, if the current tutorial step is about the object.</summary>
    /// <remarks>Needed for objects that appear after the step has started.</remarks>
    public virtual void ShowArrowIfKeyMatch()
    {
        if (TrainingManager.instance is { } training && key.Contains(training.currentStepKey))
            TrainingManager_OnFocusEvent(new() { key = training.currentStepKey });
        if (TrainingManager2.instance is { } script && key.Contains(script.lastPointerKey))
            TrainingManager2_OnPointerShowEvent(script.lastPointerKey);
    }

    protected override void OnStarted()
    {
        if (TrainingManager.instance is { } training)
            training.OnFocusEvent += TrainingManager_OnFocusEvent;
        if (TrainingManager2.instance is { } script)
        {
            script.OnPointerShowEvent += TrainingManager2_OnPointerShowEvent;
            script.OnPointerHideEvent += TrainingManager2_OnPointerHideEvent;
        }
        ShowArrowIfKeyMatch();
    }

    protected override void OnDestroyed()
    {
        if (TrainingManager.instance is { } training)
            training.OnFocusEvent -= TrainingManager_OnFocusEvent;
        if (TrainingManager2.instance is not { } script)
            return;
        script.OnPointerShowEvent -= TrainingManager2_OnPointerShowEvent;
        script.OnPointerHideEvent -= TrainingManager2_OnPointerHideEvent;
    }

    protected virtual void OnFocusEventHandler(TrainingStep step)
    {
        var isMeant = key.Contains(step.key);
        if (isMeant && !arrowExists)
        {
            stepKey = step.key;
            ShowArrow();
        }
        else if (!isMeant && arrowExists)
            HideArrow();
    }

    protected virtual void ShowArrow()
    {
        HideArrow();
        var template = arrowType == ArrowType.UI ? "UI_Pointer" : "World_Pointer";
        arrow = ResourceManager.InstantiatePrefab(template, ResourceManager.PrefabType.others)?.Get<BaseArrow>();
        arrow?.ShowArrow(this);
        arrowExists = true;
        if (arrowType != ArrowType.UI)
            MoveCameraHere();
    }

    protected void HideArrow()
    {
        arrowExists = false;
        arrow.Alive()?.SceneObject.Destroy();
        arrow = null;
    }

    protected void MoveCameraHere() => _cameraPan.Moveto(Transform.Position, Vector2.Zero);

    /// <summary>Hides the tutorial's arrow at this object, and reports to the tutorial that the player has followed the arrow.</summary>
    /// <remarks>Does nothing if no arrow is visible, except in a tutorial step without an arrow.</remarks>
    protected void OnStepFinished()
    {
        if (!arrowExists && TrainingManager.instance?.currentStepKey.Contains("arrowless") != true)
            return;
        buttons.EnableDisabledButtons();
        HideArrow();
        if (isTrainingManager2)
            TrainingManager2.instance?.pointerCompleted(stepKey);
        else
            TrainingManager.instance?.OnStepFinished(stepKey);
    }

    void TrainingManager_OnFocusEvent(TrainingStep step)
    {
        isTrainingManager2 = false;
        Handle(step);
    }

    void TrainingManager2_OnPointerShowEvent(string key)
    {
        isTrainingManager2 = true;
        Handle(new() { key = key });
    }

    void TrainingManager2_OnPointerHideEvent(string key)
    {
        isTrainingManager2 = false;
        if (!this.key.Contains(key) || !arrowExists)
            return;
        buttons.EnableDisabledButtons();
        HideArrow();
    }

    void Handle(TrainingStep step)
    {
        try
        {
            OnFocusEventHandler(step);
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"{error}");
        }
    }
}
