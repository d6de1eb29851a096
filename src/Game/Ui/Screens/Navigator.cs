namespace Pellorin.Ui;

/// <summary>Opens and closes screens, of which only one is open at a time.</summary>
/// <remarks>Each type of screen has a single object, which is reused until the size of the window changes.</remarks>
public sealed partial class Navigator : DravelObject
{
    /// <summary>The time in seconds that a screen takes to slide in or out.</summary>
    public const float appearTime = 0.3f;

    /// <summary>The alpha value that the overlay behind an open page reaches.</summary>
    /// <remarks>The page blurs and darkens the city half as much as a popup does.</remarks>
    const float overlayAlpha = 0.4f;

    /// <summary>The open screens, without those that are already sliding out.</summary>
    readonly Stack<BaseScreen> screens = new();

    readonly Dictionary<ScreenType, BaseScreen> screensPool = [];
    (int Width, int Height) windowSizeForScreensPool;

    public static Navigator? instance => Single<Navigator>.Instance;

    /// <summary>Raised before a screen opens, or before the open screen switches to another building.</summary>
    public event ScreenEvent.ScreenEventHandler? OnPush;

    /// <summary>Raised when a screen has started to close.</summary>
    public event ScreenEvent.ScreenEventHandler? OnPop;

    /// <summary>The overlay that dims and blurs the city behind a full-page screen.</summary>
    public Overlay solidOverlay { get; } = new();

    public int OpenScreensCount => screens.Count;

    public bool IsAnyScreenOpen() => screens.Count > 0;

    public BaseScreen? Peek() => screens.TryPeek(out var top) ? top : null;

    public ScreenType GetLastScreenType() => Peek()?.type ?? ScreenType.none;

    /// <summary>Opens the screen of the given type and closes the previous screen.</summary>
    /// <remarks>If a screen of the same type is open, it stays open and gets the new arguments.</remarks>
    /// <returns>The screen, or null if this type has no template. Nothing happens in that case.</returns>
    public BaseScreen? Push(ScreenType type, ScreenArgs? args = null)
    {
        var previous = (Peek() as MapElementScreen)?.building;
        if (GetScreen(type) is not { } screen)
            return null;
        OnPush.Raise(handler => handler(this, new(type, screen)));
        Push(screen, args);
        if (previous != screen.owner)
            previous.Alive()?.DeSelect();
        return screen;
    }

    /// <summary>Opens the given screen without raising <see cref="OnPush"/>.</summary>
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
            // PopAll has started to slide the old screen out. Hide it after 0.1 s instead, before the new screen slides in.
            HideScreen(open, 0, 0.1f);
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
            // Close a screen that has failed to open. Otherwise it would block the game.
            Pop(quick: true);
            throw;
        }
        return screen;
    }

    /// <summary>Closes the open screen, if any.</summary>
    /// <param name="quick">Whether to skip the animation and the sound.</param>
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

    /// <summary>Closes all open screens.</summary>
    /// <param name="quick">Whether to skip the animation and the sound.</param>
    public void PopAll(bool quick)
    {
        while (screens.Count > 0)
            Pop(quick);
    }

    /// <summary>Closes the open screen after the player has clicked its close button or the area beside it.</summary>
    public void OverlayClicked() => Peek()?.Leave();

    /// <summary>Returns the screen object of the given type, or null if this type has no template.</summary>
    /// <remarks>Creates the screen on first use, and moves it in front of the others.</remarks>
    public BaseScreen? GetScreen(ScreenType type)
    {
        if (ResourceManager.GetPrefab(type + "_Screen", ResourceManager.PrefabType.screens) is not { } build)
            return null;
        // If this screen is already open, it only switches to another building. Recreating the screen would interrupt what the player is
        // doing there.
        if (Peek()?.type != type)
            DestroyScreensAfterResize();
        if (!screensPool.TryGetValue(type, out var screen))
            screensPool[type] = screen = Create(type, build());
        screen.SceneObject.SiblingIndex = int.MaxValue;
        return screen;
    }

    /// <summary>
    /// Returns the overlay that dims the city behind screens with the given mode, or null if such screens do not dim the city.
    /// </summary>
    public SceneObject? GetOverlay(BaseScreen.OverlayMode mode) => mode == BaseScreen.OverlayMode.solid ? solidOverlay.SceneObject : null;

    /// <summary>Opens the city of another player, whose name is the parameter "playerName" of an in-game link.</summary>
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

    /// <summary>
    /// Destroys all screens if the window has been resized, because some of them, such as the store, are built for a certain window size.
    /// </summary>
    void DestroyScreensAfterResize()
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
        // A tool bar that is still visible stays in place: when the player selects one tree after the other, the buttons must not move
        // away.
        var stays = IsToolBar(screen) && screen.SceneObject.Active;
        FinishHiding(screen);
        App.Tweens.Stop(solidOverlay.SceneObject);
        if (!solidOverlay.SceneObject.Active)
            // A screen without an overlay may have interrupted the last fade-out, so that the overlay is still partly visible.
            solidOverlay.SetAlpha(0);
        solidOverlay.Disable();
        if (screen.overlayMode == BaseScreen.OverlayMode.solid)
        {
            solidOverlay.SceneObject.Active = true;
            solidOverlay.SetRaycastTarget(true);
            PlaySound(screen, "screen");
            // Start at the current opacity, so that the city does not flash up between two screens.
            App.Tweens.Value(solidOverlay.SceneObject, solidOverlay.alpha, overlayAlpha, solidOverlay.SetAlpha, time, Ease.OutSine, delay);
        }
        screen.SceneObject.Active = true;
        var place = screen.reservedPosition ??= screen.Transform.LocalPosition;
        screen.Transform.LocalPosition = stays ? place : place - GetSlideOffset(screen);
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
        GUIAnimator.RemoveReduced();
        App.Tweens.Stop(screen.SceneObject);
        Slide(screen, screen.Transform.LocalPosition - GetSlideOffset(screen), time, Ease.InSine, delay, screen.OnPopTransitionCompleted);
    }

    /// <summary>
    /// Ignores presses for a moment after a screen has opened or closed, because the player may have aimed at something that was visible
    /// before.
    /// </summary>
    /// <remarks>Tool bars are exempt, so that the player can drag a building right after lifting it.</remarks>
    static void IgnoreLatePresses(BaseScreen screen)
    {
        if (!IsToolBar(screen))
            App.Ui.IgnoreLatePresses(appearTime);
    }

    static bool IsToolBar(BaseScreen screen) => screen.overlayMode == BaseScreen.OverlayMode.none;

    /// <summary>Ends the animation of a screen that is still sliding out, and hides the screen.</summary>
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

    /// <summary>Returns the offset by which a screen moves when it slides in.</summary>
    /// <remarks>
    /// The screen comes from below, or from the side where lines of text start. The length of the offset is twice the window's height or
    /// width.
    /// </remarks>
    Vector3 GetSlideOffset(BaseScreen screen)
    {
        var way = SceneObject.Box.ActualSize * 2;
        if (screen.moveType == BaseScreen.MoveType.upDown)
            return new(0, way.Y, 0);
        return new(SceneObject.Box.IsRightToLeft ? -way.X : way.X, 0, 0);
    }

    /// <summary>Plays the given sound when a screen opens or closes.</summary>
    /// <remarks>Screens that open with every click on the city are silent.</remarks>
    static void PlaySound(BaseScreen screen, string name)
    {
        if (screen.type is not (ScreenType.factorysingle or ScreenType.obstacle or ScreenType.construction))
            SoundManager.instance?.Play(name, ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
    }
}
