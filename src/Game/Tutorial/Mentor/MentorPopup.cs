namespace Pellorin.Tutorial;

/// <summary>The mentor talks to the player, one message after another. A tap goes on.</summary>
public sealed class MentorPopup : BasePopup
{
    const float FadeInTime = 0.4f;

    /// <summary>Seconds in which the last look of a mentor who comes again is hidden.</summary>
    const float MaskTime = 0.1f;

    readonly TextLocalization text = new();
    readonly Button button = new() { PressedScale = 1, DisabledColor = Color.White, IsForQuickSteps = true, IsHarmless = true };
    readonly PopupBlure background = new();

    /// <summary>What she says; null while she is silent.</summary>
    TrainingStep? _trainingStep;

    /// <summary>She stays for the next message.</summary>
    bool nextStepIsDialog;

    bool isOpen, isTrainingManager2;
    TaskCompletionSource<bool>? stepFinishedTcs;

    public SkeletonGraphic mentorTutor { get; } = new() { CatchesTouches = false };

    public AnimatedText animatedText { get; } = new() { FontSize = 32, SmallestSize = 20, Wraps = true, LineSpacing = 1.1f, Color = Kit.Ink, Anchor = Anchor.Left };

    public static SceneObject Build()
    {
        var popup = new MentorPopup();
        var next = ScreenFrame.Pointer(pointsToStart: false);
        next.Get<Picture>()!.CatchesTouches = false; // all of the screen goes on
        var mentor = Box.At(0, 0, 440, 560, Anchor.BottomLeft);
        var bubble = Box.At(0, 140, 700, 190, Anchor.Bottom); // a toast has room below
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

    /// <summary>Who leads this player. It is one for the whole game.</summary>
    public static string GetMentorCharacterName()
    {
        try
        {
            return _scriptEngine.EvaluateFormula("mentor_character_test_group").AsInt switch { 1 => "builder", 2 => "emobot", _ => "mentor" };
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"mentor_character_test_group failed: {error.Message}");
            return "builder";
        }
    }

    public static SkeletonData? GetMentorCharacterSkeleton() =>
        ResourceManager.GetSkeleton(GetMentorCharacterName(), ResourceManager.SkeletonType.overlay);

    /// <summary>For the scripted tutorial. The task ends when the player goes on.</summary>
    public Task ShowMessage(string key)
    {
        stepFinishedTcs = new();
        nextStepIsDialog = true;
        Say(new() { key = key });
        isTrainingManager2 = true;
        return stepFinishedTcs.Task;
    }

    /// <summary>Without a message she does not show.</summary>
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

    /// <summary>Whatever closes her, the message counts as read: the tutorial must not wait for it.</summary>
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

    /// <summary>Only shows it: levels and rules give.</summary>
    static void ShowReward(string key)
    {
        if (_scriptEngine.EvaluateFormula("get_training_reward", ("s", new(key))).AsInt is > 0 and var gems)
            GUIAnimator.AchieveOneByOne(Resource.Type.gem, gems, Vector3.Zero, 1.5f);
    }

    /// <summary>She stands beside what she says, and behind it where the window is too narrow for both.</summary>
    sealed class Places(Box mentor, Box bubble) : Widget, ILateFrameHook
    {
        public void OnLateFrame()
        {
            var isNarrow = Box.Width < DesignSize.Width; // only where the window is higher than wide
            mentor.AnchoredPosition = isNarrow ? new(Box.Width / 2 - 340, 210) : new(40, -30);
            bubble.AnchoredPosition = new(isNarrow ? 0 : 100, bubble.AnchoredPosition.Y);
        }
    }
}
