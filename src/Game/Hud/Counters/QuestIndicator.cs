namespace Pellorin.Hud;

/// <summary>The button that opens the quests, with the number of quests on it.</summary>
/// <remarks>
/// The button turns green when a reward is ready. When a quest starts or is completed, the button widens for a moment and says so.
/// </remarks>
public sealed class QuestIndicator : Indicator
{
    public enum AnimationState { Expanding, ContentVisible, Shrinking, Sleep }

    const float initialWidth = 68, expandedWidth = initialWidth * 5, Height = 68;
    const float SecondsToWiden = 0.7f, SecondsToFade = 0.3f;

    static readonly TimeSpan questNotificationDuration = TimeSpan.FromSeconds(3), pollInterval = TimeSpan.FromMilliseconds(10);

    readonly SemaphoreQueue animationLoopSemaphore = new(1, 1);
    readonly CanvasGroup face = new();
    readonly Button questButton;
    readonly TextLocalization expandedText = new();
    readonly Picture greenButtonOverlay = new(Kit.Sprite("button-green"));
    SceneObject rewardReadyBadge = null!, inProgressBadge = null!, banner = null!;

    /// <summary>The notifications about quests that the button has not shown yet, such as a new quest or a reward that is ready.</summary>
    /// <remarks>News that is already in the queue is not added again.</remarks>
    Queue<Quest.QuestState> viewQueue = [];
    AnimationState expandState = AnimationState.Sleep;

    public QuestIndicator() => questButton = new FadingButton(face);

    public SceneObject Build() => new(nameof(QuestIndicator), new Box(initialWidth, Height))
    {
        this,
        Kit.Picture("button-blue"),
        questButton,
        new SceneObject("Face", Box.Fill())
        {
            face,
            new SceneObject("Light", Box.Fill()) { greenButtonOverlay },
            new SceneObject("Icon", Box.At(8, 4, 52, 52, Anchor.Left)) { iconImage },
            (banner = new("Banner", Box.Fill(new(66, 4, 16, 12)), active: false)
            {
                new AnimatedText { FontSize = 25, SmallestSize = 14, IsBold = true, Color = Kit.Paper, Outline = new(3, Kit.Night) },
                expandedText,
            }),
            (rewardReadyBadge = Corner("chosen")),
            (inProgressBadge = Corner("badge")),
        },
    };

    protected override Task OnCreated()
    {
        iconImage.Sprite = Kit.Sprite("quest");
        inProgressBadge.Add(new SceneObject("Number", Box.Fill(new(3, 2, 3, 5))) { indicatorText });
        return base.OnCreated();
    }

    protected override Task OnLoaderKilled()
    {
        Indicator_OnLevelupCheck();
        App.Tweens.Scale(rewardReadyBadge, new(1.2f, 1.2f, 1), 1, loop: Loop.PingPong);
        greenButtonOverlay.Alpha = 0;
        UpdateIndicatorBackground();
        UpdateBadge(true);
        questButton.Clicked += () =>
        {
            // Otherwise a field that is growing would stay selected, and would glow as well when the player follows the hint of a quest.
            _sceneManager.DispatchEarthTouch(passTrainingLock: false);
            _navigator.Push(Navigator.ScreenType.quest);
            CancelAllNotifications();
        };
        JsScriptClientEvents.QuestStateUpdated += OnQuestStateUpdated;
        JsScriptClientEvents.QuestButtonVisibilityUpdated += QuestButtonVisibilityUpdated;
        return Task.CompletedTask;
    }

    protected override void OnDestroyed()
    {
        JsScriptClientEvents.QuestStateUpdated -= OnQuestStateUpdated;
        JsScriptClientEvents.QuestButtonVisibilityUpdated -= QuestButtonVisibilityUpdated;
    }

    /// <summary>Updates whether the quest button is visible when the player reaches a new level.</summary>
    /// <remarks>The server's JavaScript program decides this, not the game rules as for other counters.</remarks>
    protected override void Indicator_OnLevelupCheck() => SetQuestButtonVisibility();

    void QuestButtonVisibilityUpdated(object? sender, Dictionary<string, object?> data) => SetQuestButtonVisibility();

    void SetQuestButtonVisibility() => this.Begin(async () =>
    {
        SceneObject.Active = await QuestController.instance!.isQuestButtonVisible();
        UpdateBadge(true); // Update the number here, because a new level changes no quest and thus causes no update.
    });

    void OnQuestStateUpdated(object? sender, Dictionary<string, object?> data) => this.Begin(async () =>
    {
        UpdateBadge(true);
        UpdateIndicatorBackground();
        if (!await QuestController.instance!.isQuestButtonVisible() || _navigator.GetLastScreenType() == Navigator.ScreenType.quest)
            return;
        var (state, id) = (Enum.Parse<Quest.QuestState>(data["newState"]!.ToString()!), data["id"]!.ToString()!);
        if ((await QuestController.instance!.GetAllQuestIdsToShow()).Contains(id))
            RequestShowNotification(state);
    });

    void RequestShowNotification(Quest.QuestState state)
    {
        if (state is not (Quest.QuestState.InProgress or Quest.QuestState.RewardReady))
            return;
        if (viewQueue.Contains(state))
        {
            Qeltlogger.LogInfo($"QuestState {state} notification: already in the queue.");
            return;
        }
        Qeltlogger.LogInfo($"QuestState {state} notification: adding to queue...");
        viewQueue.Enqueue(state);
        this.Begin(EnsureAnimationLoop);
    }

    /// <summary>
    /// Widens the quest button, shows all waiting notifications about quests one after another, and shrinks the button again.
    /// </summary>
    async Task EnsureAnimationLoop()
    {
        await animationLoopSemaphore.WaitAsync();
        try
        {
            if (viewQueue.Count == 0)
                return;
            UpdateBadge(false);
            while (expandState == AnimationState.Shrinking)
                await Wait(pollInterval);
            await SetExpandedState(true);
            // If the player opens the quests, the button shrinks at once, and this loop must end. Each new notification calls this method
            // again, and the next call widens the button before it shows the notification.
            while (expandState == AnimationState.ContentVisible && viewQueue.TryDequeue(out var state))
                await ShowNotification(state);
            await SetExpandedState(false);
            UpdateBadge(true);
        }
        finally
        {
            animationLoopSemaphore.Release();
        }
    }

    async Task ShowNotification(Quest.QuestState state)
    {
        var isReady = state == Quest.QuestState.RewardReady;
        expandedText.SetText(true, isReady ? "quest_reward_ready_notification" : "quest_started_notification", []);
        FadeOverlay(isReady);
        await Wait(questNotificationDuration);
        UpdateIndicatorBackground();
    }

    async Task SetExpandedState(bool expanded)
    {
        if (expanded != (expandState == AnimationState.Sleep))
            return;
        if (expanded)
            expandedText.SetText(true, "", []);
        banner.Active = expanded;
        expandState = expanded ? AnimationState.Expanding : AnimationState.Shrinking;
        var end = new TaskCompletionSource();
        SetWidth(expanded ? expandedWidth : initialWidth, SecondsToWiden, end.SetResult);
        await end.Task;
        expandState = expanded ? AnimationState.ContentVisible : AnimationState.Sleep;
    }

    void SetWidth(float width, float seconds, Action? onEnd = null) =>
        App.Tweens.Value(SceneObject, SceneObject.Box.Width, width, value => SceneObject.Box.Size = new(value, Height), seconds,
            Ease.OutExpo, onEnd: onEnd);

    void ShrinkImmediately()
    {
        if (expandState is not AnimationState.ContentVisible)
            return; // Do nothing if the button is already small or if its width is still changing.
        banner.Active = false;
        SetWidth(initialWidth, 0);
        expandState = AnimationState.Sleep;
    }

    /// <summary>Discards all waiting notifications about quests, because the player has just opened the quest screen.</summary>
    void CancelAllNotifications()
    {
        viewQueue = [];
        UpdateIndicatorBackground();
        ShrinkImmediately();
    }

    /// <summary>Updates the two badges on the quest button: the number of quests, and the sign that a reward is ready.</summary>
    /// <param name="active">Whether a badge can be visible. False hides both.</param>
    void UpdateBadge(bool active) => this.Begin(async () =>
    {
        var quests = QuestController.instance!;
        if (!await quests.isQuestButtonVisible())
            return;
        while (active && expandState != AnimationState.Sleep)
        {
            rewardReadyBadge.Active = inProgressBadge.Active = false;
            await Wait(pollInterval);
        }
        var shown = active ? await quests.GetAllQuestIdsToShow() : [];
        var isReady = active && await IsRewardReady(shown);
        if (active && expandState != AnimationState.Sleep)
        {
            UpdateBadge(true); // The button has started to widen in the meantime.
            return;
        }
        rewardReadyBadge.Active = isReady;
        inProgressBadge.Active = !isReady && shown.Count > 0;
        UpdateLabel(Kit.Number(shown.Count));
    });

    void UpdateIndicatorBackground() => this.Begin(async () =>
        FadeOverlay(await IsRewardReady(await QuestController.instance!.GetAllQuestIdsToShow())));

    static async Task<bool> IsRewardReady(List<string> shown) =>
        (await QuestController.instance!.GetAllQuestIdsWithState(Quest.QuestState.RewardReady)).Exists(shown.Contains);

    void FadeOverlay(bool isReady)
    {
        App.Tweens.Stop(greenButtonOverlay.SceneObject);
        App.Tweens.Fade(greenButtonOverlay.SceneObject, isReady ? 1 : 0, SecondsToFade, Ease.Linear);
    }

    async Task Wait(TimeSpan time)
    {
        await Task.Delay(time, App.Clock);
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
    }

    static SceneObject Corner(string picture) =>
        new("Badge", new Box(38, 38)
        {
            IgnoresLayout = true, AnchorMin = Vector2.One, AnchorMax = Vector2.One, AnchoredPosition = new(-8, -8),
        }, active: false)
        {
            Kit.Picture(picture),
        };

    /// <summary>A button that turns pale together with everything on it while it is disabled.</summary>
    /// <remarks>
    /// A <see cref="MaskableGraphicButton"/> would later restore the opacity that each part had before. On the quest button, the parts
    /// change while the button is disabled.
    /// </remarks>
    sealed class FadingButton(CanvasGroup face) : Button
    {
        public override bool Interactable
        {
            get => base.Interactable;
            set
            {
                base.Interactable = value;
                face.Alpha = value ? 1 : DisabledColor.A;
            }
        }
    }
}
