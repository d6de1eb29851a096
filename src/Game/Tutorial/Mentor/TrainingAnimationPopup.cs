namespace Pellorin.Tutorial;

/// <summary>A popup with an animation that shows the player how to do something, such as harvesting a field.</summary>
/// <remarks>The popup's button appears only after the player has had time to watch.</remarks>
public class TrainingAnimationPopup : BasePopup
{
    public enum animationState { produce, collect }

    /// <summary>The time in seconds before the popup's button appears.</summary>
    const float WatchTime = 2.5f;

    /// <summary>The time in seconds in which the popup's button grows to its full size.</summary>
    const float scaleTime = 0.3f;

    readonly Button confirmButton = new();
    readonly TutorialAnimController words = new() { textLocalization = new() };
    readonly string picture;

    /// <summary>Whether the tutorial that the server's JavaScript program controls has opened the popup.</summary>
    /// <remarks>If so, closing the popup does not finish a step of the built-in tutorial.</remarks>
    bool isTrainingManager2;

    protected TrainingAnimationPopup(string picture) => this.picture = picture;

    protected SkeletonGraphic animator { get; } = new() { CatchesTouches = false };

    protected override bool overlayAlwaysEnabled => true;

    public static SceneObject Build(string picture) => Build(new TrainingAnimationPopup(picture));

    protected static SceneObject Build(TrainingAnimationPopup popup) => PopupFrame.Build(popup, null,
        new SceneObject("Picture", new Box(460, 260)) { popup.animator },
        new SceneObject("Text", new Box(600, 84))
        {
            new Label { FontSize = 28, SmallestSize = 18, Wraps = true, Color = Kit.Ink }, popup.words.textLocalization, popup.words,
        },
        PopupFrame.Buttons(Kit.Button("green", new("ok_button"), popup.confirmButton)));

    public override void Open(object? data)
    {
        base.Open(data);
        overlay!.Interactable = false;
        confirmButton.SceneObject.Transform.LocalScale = new(0, 0, 1);
        var state = (animationState)bundle!["state"];
        isTrainingManager2 = bundle.GetValueOrDefault("isTrainingManager2") is true;
        words.messageKey = $"{type}_{state}";
        words.ShowText();
        animator.Data = ResourceManager.GetSkeleton(picture, ResourceManager.SkeletonType.overlay);
        Play(state);
        CancelDelays();
        Delay(ConfirmButtonAppear, WatchTime);
    }

    /// <summary>Continues the tutorial after the popup has closed.</summary>
    /// <remarks>
    /// This is also necessary if something other than the popup's button has closed it. Otherwise the tutorial would wait forever.
    /// </remarks>
    public override void Closed()
    {
        CancelDelays();
        base.Closed();
        GoOn();
    }

    protected virtual void Play(animationState state) => animator.State?.Set(0, state.ToString(), loop: true);

    protected override void OnStarted() => confirmButton.Clicked += OnPassButtonClicked;

    protected override void OverlayClicked() => OnPassButtonClicked();

    void ConfirmButtonAppear()
    {
        App.Tweens.Scale(confirmButton.SceneObject, Vector3.One, scaleTime, Ease.OutBack);
        Delay(OnButtonAppearComplete, scaleTime);
    }

    /// <summary>Lets a click beside the popup close it, too.</summary>
    void OnButtonAppearComplete() => overlay!.Interactable = true;

    void OnPassButtonClicked()
    {
        _soundManager.Play("tap", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
        GUIUtils.buttonInteractionSetter.EnableDisabledButtons();
        Close();
    }

    /// <summary>Finishes the tutorial step that has opened this popup, if there is such a step.</summary>
    /// <remarks>The popups about the first laboratory do not belong to a step.</remarks>
    void GoOn()
    {
        if (!isTrainingManager2 && type is not (PopupManager.PopupType.factoryTraining or PopupManager.PopupType.factoryTraining2)
            && TrainingManager.instance is { } training && training.GetCurrentStep() is { type: TrainingStep.Types.open } step)
            training.OnStepFinished(step.key);
    }
}
