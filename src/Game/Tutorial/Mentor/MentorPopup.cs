namespace Pellorin.Tutorial;

/// <summary>The popup in which the mentor talks to the player, one message after another. A tap shows the next message.</summary>
public sealed class MentorPopup : BasePopup
{
    const float FadeInTime = 0.4f;

    /// <summary>
    /// The number of seconds for which the mentor is invisible after the popup has opened, to hide the last frame of her previous
    /// animation.
    /// </summary>
    const float MaskTime = 0.1f;

    readonly TextLocalization text = new();
    readonly Button button = new() { PressedScale = 1, DisabledColor = Color.White, AllowsQuickClicks = true, IsHarmless = true };
    readonly PopupBlure background = new();

    /// <summary>The tutorial step whose message the mentor currently shows, or null.</summary>
    TrainingStep? _trainingStep;

    /// <summary>Whether the popup stays open after the current message, because the mentor has another message.</summary>
    bool nextStepIsDialog;

    bool isOpen, isTrainingManager2;
    TaskCompletionSource<bool>? stepFinishedTcs;

    public SkeletonGraphic mentorTutor { get; } = new() { CatchesTouches = false };

    public AnimatedText animatedText { get; } = new()
    {
        FontSize = 32, SmallestSize = 20, Wraps = true, LineSpacing = 1.1f, Color = Kit.Ink, Anchor = Anchor.Left,
    };

    public static SceneObject Build()
    {
        var popup = new MentorPopup();
        var next = ScreenFrame.Pointer(pointsToStart: false);
        next.Get<Picture>()!.CatchesTouches = false; // A tap anywhere on the screen shows the next message, so the arrow must not catch it.
        var mentor = Box.At(0, 0, 440, 560, Anchor.BottomLeft);
        var bubble = Box.At(0, 140, 700, 190, Anchor.Bottom); // The space below the speech bubble is for short notifications.
        return new(nameof(MentorPopup), Box.Fill())
        {
            popup,
            new Places(mentor, bubble),
            new SceneObject("Background", Box.Fill()) { popup.background, popup.button },
            new SceneObject("Mentor", mentor) { popup.mentorTutor },
            new SceneObject("Bubble", bubble)
            {
                new Picture(Kit.Sprite("card")) { CatchesTouches = false },
                new SceneObject("Text", Box.Fill(new(38, 24, 38, 30))) { popup.animatedText, popup.text },
                new SceneObject("Next", Box.At(-14, -16, 52, 52, Anchor.BottomRight)) { next },
            },
        };
    }

    /// <summary>Returns the name of the character who guides the player, which depends on the player's A/B test group.</summary>
    /// <remarks>All animated drawings of the mentor show this character.</remarks>
    public static string GetMentorCharacterName()
    {
        try
        {
            return _scriptEngine.EvaluateFormula("mentor_character_test_group").AsInt switch
            {
                1 => "builder",
                2 => "emobot",
                _ => "mentor"
            };
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"mentor_character_test_group failed: {error.Message}");
            return "builder";
        }
    }

    public static SkeletonData? GetMentorCharacterSkeleton() =>
        ResourceManager.GetSkeleton(GetMentorCharacterName(), ResourceManager.SkeletonType.overlay);

    /// <summary>Shows the mentor's message with the given text key, and returns a task that ends when the player continues.</summary>
    /// <remarks>Meant for the tutorial that the server's JavaScript program controls.</remarks>
    public Task ShowMessage(string key)
    {
        stepFinishedTcs = new();
        nextStepIsDialog = true;
        Say(new() { key = key });
        isTrainingManager2 = true;
        return stepFinishedTcs.Task;
    }

    /// <summary>Shows the mentor with the current tutorial message, or closes the popup at once if there is no message.</summary>
    public override void Open(object? data)
    {
        base.Open(data);
        if (_trainingStep is not { } step)
        {
            _popupManager.openPopups.Remove(this);
            SceneObject.Active = false;
            return;
        }
        if (!isOpen)
            Appear();
        isOpen = true;
        isTrainingManager2 = false;
        var character = step.key == "first_welcome_player_dialog" ? GetMentorCharacterName() : "mentor";
        text.SetText(true, character == "mentor" ? step.key : $"{step.key}_{character}", []);
    }

    /// <summary>Marks the mentor's message as read, so that the tutorial continues.</summary>
    /// <remarks>
    /// This is also necessary if something other than the player's tap has closed the popup. Otherwise the tutorial would wait forever.
    /// </remarks>
    public override void Closed()
    {
        base.Closed();
        isOpen = false;
        if (_trainingStep != null)
            Delay(FinishStep, 0);
    }

    protected override Task OnCreated()
    {
        _trainingManager.OnDialogEvent += TrainingManager_OnDialogEventHandler;
        button.Clicked += Button_ClickedHandler;
        return base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        if (TrainingManager.instance is { } training)
            training.OnDialogEvent -= TrainingManager_OnDialogEventHandler;
    }

    protected internal override void Popup_OverlayAlpha(float value)
    {
    }

    void TrainingManager_OnDialogEventHandler(TrainingStep step, bool combo)
    {
        nextStepIsDialog = combo;
        Say(step);
    }

    void Say(TrainingStep step)
    {
        CancelDelay(FinishStep);
        _trainingStep = step;
        GUIUtils.buttonInteractionSetter.DisableButtonsExcept(button.SceneObject);
        if (_popupManager.openPopups.Contains(this))
            Open(null);
        else
            _popupManager.Add(this);
    }

    void Appear()
    {
        mentorTutor.Data = GetMentorCharacterSkeleton();
        App.Tweens.Stop(background.SceneObject);
        App.Tweens.Value(background.SceneObject, 0, PopupManager.overlayAlpha, value => background.Alpha = value, FadeInTime, Ease.OutSine);
        mentorTutor.Alpha = 0;
        Delay(DisableMentorMask, MaskTime);
        mentorTutor.State?.Set(0, "appearing", loop: false).MixDuration = 0;
        mentorTutor.State?.Queue(0, "idle", loop: true);
        mentorTutor.Step(0);
    }

    void DisableMentorMask() => mentorTutor.Alpha = 1;

    void Button_ClickedHandler()
    {
        if (_trainingStep == null)
            return;
        if (animatedText.GetAnimationActivity())
        {
            animatedText.CutAnimation();
            return;
        }
        var staysOpen = nextStepIsDialog;
        FinishStep();
        if (!staysOpen && _trainingStep == null)
            _popupManager.Remove(this);
    }

    void FinishStep()
    {
        if (_trainingStep is not { } step)
            return;
        _trainingStep = null;
        GUIUtils.buttonInteractionSetter.EnableDisabledButtons();
        if (isTrainingManager2)
            stepFinishedTcs?.TrySetResult(true);
        else
            _trainingManager.OnStepFinished(step.key);
        ShowReward(step.key);
    }

    /// <summary>
    /// Shows an animation of the gems that the player receives for the tutorial step with the given key, if there are any.
    /// </summary>
    /// <remarks>This is only an animation: level-ups and the game rules give the player the actual gems.</remarks>
    static void ShowReward(string key)
    {
        if (_scriptEngine.EvaluateFormula("get_training_reward", ("s", key)).AsInt is > 0 and var gems)
            GUIAnimator.AchieveOneByOne(Resource.Type.gem, gems, Vector3.Zero, 1.5f);
    }

    /// <summary>Positions the mentor beside her speech bubble, or behind it in a window that is too narrow for both.</summary>
    sealed class Places(Box mentor, Box bubble) : Widget, ILateFrameHook
    {
        public void OnLateFrame()
        {
            var isNarrow = Box.Width < DesignSize.Width; // The width is below the design width only in a window that is taller than wide.
            mentor.AnchoredPosition = isNarrow ? new(Box.Width / 2 - 340, 210) : new(40, -30);
            bubble.AnchoredPosition = new(isNarrow ? 0 : 100, bubble.AnchoredPosition.Y);
        }
    }
}
