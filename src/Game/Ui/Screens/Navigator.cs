namespace Pellorin.Ui;

/// <summary>
/// Owns all screens. One is open at a time: another one takes its place. Each kind has one object, made when it is first
/// asked for and used again until the window changes its size.
/// </summary>
public sealed partial class Navigator : DravelObject
{
    /// <summary>Seconds that a screen takes to slide in or out.</summary>
    public const float appearTime = 0.3f;

    /// <summary>Of the overlay when it is fully there.</summary>
    const float overlayAlpha = 0.4f;

    /// <summary>The open ones. Those that slide out have left it.</summary>
    readonly Stack<BaseScreen> screens = new();

    readonly Dictionary<ScreenType, BaseScreen> screensPool = [];
    (int Width, int Height) windowSizeForScreensPool;

    public static Navigator? instance => Single<Navigator>.Instance;

    /// <summary>
    /// A screen has been asked for. Comes before all that this changes, and also when the open screen only gets another owner.
    /// </summary>
    public event ScreenEvent.ScreenEventHandler? OnPush;

    /// <summary>A screen has begun to close.</summary>
    public event ScreenEvent.ScreenEventHandler? OnPop;

    /// <summary>What dims the city behind pages.</summary>
    public Overlay solidOverlay { get; } = new();

    public int OpenScreensCount => screens.Count;

    public bool IsAnyScreenOpen() => screens.Count > 0;

    public BaseScreen? Peek() => screens.TryPeek(out var top) ? top : null;

    public ScreenType GetLastScreenType() => Peek()?.type ?? ScreenType.none;

    /// <summary>
    /// Opens a screen in place of the one that is open. If that is of the same kind, it stays and only gets the new arguments.
    /// </summary>
    /// <returns>Null for a kind that nobody has built; then nothing happens.</returns>
    public BaseScreen? Push(ScreenType type, ScreenArgs? args = null)
    {
        if (GetScreen(type) is not { } screen)
            return null;
        OnPush.Raise(handler => handler(this, new(type, screen)));
        return Push(screen, args);
    }

    /// <summary>Opens a screen object without a word to the listeners.</summary>
    public BaseScreen Push(BaseScreen screen, ScreenArgs? args = null)
    {
        if (Peek() is { } open)
        {
            if (open.type == screen.type)
            {
                open.Set(args);
                return open;
            }
            PopAll(quick: false);
            HideScreen(open, 0, 0.1f); // it does not slide, but makes room at once
        }
        AnalyticController.Instance.LogUXAction("ScreenOpen", screen.type.ToString());
        screens.Push(screen);
        IgnoreLatePresses(screen);
        ShowScreen(screen, appearTime, 0.2f);
        screen.opened = true;
        try
        {
            screen.Open(args);
        }
        catch
        {
            Pop(quick: true); // half open it would be in the way
            throw;
        }
        return screen;
    }

    /// <param name="quick">At once and without a sound.</param>
    public void Pop(bool quick)
    {
        if (!screens.TryPop(out var screen))
            return;
        if (!quick)
        {
            PlaySound(screen, "ScreenClosing");
            IgnoreLatePresses(screen);
        }
        HideScreen(screen, quick ? 0 : appearTime, quick ? 0 : 0.1f);
        OnPop.Raise(handler => handler(this, new(screen.type, screen)));
    }

    /// <inheritdoc cref="Pop"/>
    public void PopAll(bool quick)
    {
        while (screens.Count > 0)
            Pop(quick);
    }

    /// <summary>What the cross of a screen and a tap beside it do.</summary>
    public void OverlayClicked() => Peek()?.Leave();

    /// <summary>The one screen of a kind, on top of the others. Null for a kind that nobody has built.</summary>
    public BaseScreen? GetScreen(ScreenType type)
    {
        if (ResourceManager.GetPrefab(type + "_Screen", ResourceManager.PrefabType.screens) is not { } build)
            return null;
        if (Peek()?.type != type) // the open one only gets another owner, and what has begun there goes on
            FollowWindow();
        if (!screensPool.TryGetValue(type, out var screen))
            screensPool[type] = screen = Create(type, build());
        screen.SceneObject.SiblingIndex = int.MaxValue;
        return screen;
    }

    /// <summary>What dims the city behind such screens.</summary>
    public SceneObject? GetOverlay(BaseScreen.OverlayMode mode) => mode == BaseScreen.OverlayMode.solid ? solidOverlay.SceneObject : null;

    /// <summary>Visits the city of the player that a link names.</summary>
    public void GoToMapByURL(Dictionary<string, string> parameters)
    {
        if (parameters.TryGetValue("playerName", out var name))
            _gameManager.VisitMap(name, flushEvents: true);
    }

    protected override Task OnCreated()
    {
        SceneObject.Box.RightToLeft = Localization.instance?.isRTL;
        SceneObject.Add(Overlay.Build(solidOverlay, OverlayClicked));
        return base.OnCreated();
    }

    BaseScreen Create(ScreenType type, SceneObject view)
    {
        var screen = view.Get<BaseScreen>() ?? throw new InvalidOperationException($"The template \"{type}_Screen\" has no screen.");
        screen.type = type;
        view.Add(screen.touches);
        view.Active = false;
        SceneObject.Add(view);
        return screen;
    }

    /// <summary>Screens are made for the window's size, and anew when it changes.</summary>
    void FollowWindow()
    {
        var size = App.Platform.Graphics.ScreenSize;
        if (windowSizeForScreensPool == size)
            return;
        windowSizeForScreensPool = size;
        Qeltlogger.LogInfo("Window size change detected. Will destroy any existing screens in the pool, "
            + "so new ones will be created for the new screen size.");
        PopAll(quick: true);
        foreach (var screen in screensPool.Values)
        {
            FinishHiding(screen);
            screen.SceneObject.Destroy();
        }
        screensPool.Clear();
    }

    void ShowScreen(BaseScreen screen, float time, float delay)
    {
        // the buttons of a bar are under the finger from tree to tree
        var stays = IsBar(screen) && screen.SceneObject.Active;
        FinishHiding(screen);
        App.Tweens.Stop(solidOverlay.SceneObject);
        if (!solidOverlay.SceneObject.Active)
            solidOverlay.SetAlpha(0); // a sheet has ended it half-way
        solidOverlay.Disable();
        if (screen.overlayMode == BaseScreen.OverlayMode.solid)
        {
            solidOverlay.SceneObject.Active = true;
            solidOverlay.SetRaycastTarget(true);
            PlaySound(screen, "screen");
            // from where the last screen left it, so that the city does not flash up between two screens
            App.Tweens.Value(solidOverlay.SceneObject, solidOverlay.alpha, overlayAlpha, solidOverlay.SetAlpha, time, Ease.OutSine, delay);
        }
        screen.SceneObject.Active = true;
        var place = screen.reservedPosition ??= screen.Transform.LocalPosition;
        screen.Transform.LocalPosition = stays ? place : place - WayIn(screen);
        Slide(screen, place, time, Tweens.DefaultEase, delay, screen.OnPushTransitionCompleted);
    }

    void HideScreen(BaseScreen screen, float time, float delay)
    {
        if (screen.overlayMode == BaseScreen.OverlayMode.solid)
        {
            App.Tweens.Stop(solidOverlay.SceneObject);
            solidOverlay.SetRaycastTarget(false);
            App.Tweens.Value(solidOverlay.SceneObject, solidOverlay.alpha, 0, solidOverlay.SetAlpha, time, delay: delay,
                onEnd: solidOverlay.Disable);
        }
        screen.opened = false;
        screen.StartClosing();
        App.Tweens.Stop(screen.SceneObject);
        Slide(screen, screen.Transform.LocalPosition - WayIn(screen), time, Ease.InSine, delay, screen.OnPopTransitionCompleted);
    }

    /// <summary>A bar leaves the city as it is. What has just been lifted there may be dragged at once.</summary>
    static void IgnoreLatePresses(BaseScreen screen)
    {
        if (!IsBar(screen))
            App.Ui.IgnoreLatePresses(appearTime);
    }

    static bool IsBar(BaseScreen screen) => screen.overlayMode == BaseScreen.OverlayMode.none;

    /// <summary>Ends a slide-out that is still under way.</summary>
    static void FinishHiding(BaseScreen screen)
    {
        if (!screen.SceneObject.Active)
            return;
        App.Tweens.Stop(screen.SceneObject);
        screen.OnPopTransitionCompleted();
    }

    static void Slide(BaseScreen screen, Vector3 to, float time, Ease ease, float delay, Action onEnd)
    {
        var axis = screen.moveType == BaseScreen.MoveType.upDown ? 1 : 0;
        App.Tweens.MoveAxis(screen.SceneObject, axis, to[axis], time, ease, delay, onEnd);
    }

    /// <summary>Twice the screen's height or width: from below, or from the side where lines begin.</summary>
    Vector3 WayIn(BaseScreen screen)
    {
        var way = SceneObject.Box.ActualSize * 2;
        if (screen.moveType == BaseScreen.MoveType.upDown)
            return new(0, way.Y, 0);
        return new(SceneObject.Box.IsRightToLeft ? -way.X : way.X, 0, 0);
    }

    /// <summary>Screens that come with every tap on the city are silent.</summary>
    static void PlaySound(BaseScreen screen, string name)
    {
        if (screen.type is not (ScreenType.factorysingle or ScreenType.obstacle or ScreenType.construction))
            SoundManager.instance?.Play(name, ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
    }
}
