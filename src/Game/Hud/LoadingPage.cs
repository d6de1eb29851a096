using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Hud;

/// <summary>The page that covers the game while a session is loading.</summary>
/// <remarks>When the city has loaded, the page removes itself and the game starts.</remarks>
public sealed partial class LoadingPage : DravelObject
{
    /// <summary>The loading progress that the page has last shown.</summary>
    float progress;

    List<string> stories = [];
    int storyIndex;
    bool isGettingKilled;
    DateTimeOffset nextUpdate;

    /// <summary>Whether the game is loading another player's city, or the player's own city after a visit.</summary>
    public static bool MapVisitLoadingMode { get; set; }

    /// <summary>Whether the game is loading again because the last attempt has failed.</summary>
    public static bool Retrying { get; set; }

    static LoadingPage() => App.Starting += () => MapVisitLoadingMode = false;

    protected override Task OnCreated()
    {
        SceneObject.Box.RightToLeft = _localization.isRTL;
        _appController.OnDestroyEnd += Instance_OnDestroyEnd;
        mapVisitLoadingContainer.Active = MapVisitLoadingMode;
        // The previous city has faded to black, and the next one fades in from black. So the page starts black, too. Otherwise, it would
        // flash up if the next city loads fast.
        darkness.SceneObject.Active = MapVisitLoadingMode && !Retrying;
        App.Tweens.Fade(darkness.SceneObject, 0, 0.3f, Ease.Linear, delay: 1);
        if (MapVisitLoadingMode)
            ShowMapVisitLogoDelayed();
        else
            InitPortalLightsGlow();
        return ShowThings();
    }

    protected override void OnStarted()
    {
        versionText.Text = _localization.GetNumbers(_appController.bundleVersion, extended: false);
        ShowTip();
        Delay(CheckBackgroundMusic, 0.2f); // Load the music a moment later, so that the page appears first.
        _appController.StateChanged += AppController_StateChangedHandler;
        stories = _localization.GetIndexedKeysEndIndex("loading_story_", 0, out var last)
            ? [.. Enumerable.Range(0, last + 1).Select(i => _localization.GetString("loading_story_" + i))]
            : ["", ""];
        storyIndex = Random.Shared.Next(Math.Max(1, stories.Count - 1));
        ShowRetry(Retrying);
    }

    void ShowTip()
    {
        if (_localization.GetIndexedKeysEndIndex("tip__", 1, out var last))
            tipsText.SetText(true, "tip__" + Random.Shared.Next(1, last + 1), []);
    }

    void ShowRetry(bool isRetrying)
    {
        poorConnectionIndicator.Active = isRetrying;
        tip.Active = !isRetrying;
    }

    /// <summary>Shows the new state of the loading process, and removes the page after the last state.</summary>
    /// <remarks>A new page ignores the first state, because its progress is 0.</remarks>
    void AppController_StateChangedHandler(AppController sender, Events.StateChangeEventArgs args)
    {
        if (args.progress == progress || args.loadingState > loaded)
            return;
        progress = args.progress;
        updateSlider(args.loadingState);
        if (args.loadingState == loaded)
        {
            _appController.StateChanged -= AppController_StateChangedHandler;
            LoadingComplete();
        }
        else if (args.loadingState == loadingUser)
            ShowStory();
        if (args.loadingState >= startInitPlayer)
            ShowRetry(false);
    }

    void updateSlider(AppController.LoadingStates state)
    {
        var (fraction, seconds) = getLoadPercentageForState(state);
        if (fraction > 0)
            updateSliderValue(fraction * slider.Max, seconds, stutter: true);
    }

    /// <summary>Returns how far the progress bar is filled in a loading state.</summary>
    /// <returns>The filled share of the bar, and the time in seconds that the bar takes to reach it.</returns>
    static (float Fraction, float Seconds) getLoadPercentageForState(AppController.LoadingStates state) => state switch
    {
        loadingUser => (0.1f, 0.3f),
        playerLoadBegan => (0.15f, 0.3f),
        requestPlayerLoadData => (0.7f, 5),
        startInitPlayer => (0.8f, 0),
        loadingScene => (0.9f, 0),
        loadingMap => (0.95f, 0),
        loaded or loaderKilled => (1, 0),
        _ => (0, 0),
    };

    /// <summary>
    /// Moves the progress bar to a new value within a number of seconds, in irregular steps like real progress if
    /// <paramref name="stutter"/> is true.
    /// </summary>
    void updateSliderValue(float val, float duration, bool stutter)
    {
        App.Tweens.Stop(slider.SceneObject);
        Qeltlogger.LogFormat("LoadingPage: Updating slider from {0} to {1}", slider.Value, val);
        if (duration <= 0)
        {
            slider.Value = val;
            return;
        }
        nextUpdate = App.Clock.GetUtcNow();
        App.Tweens.Value(slider.SceneObject, slider.Value, val, Step, duration, Ease.OutSine, onEnd: () => slider.Value = val);

        void Step(float value)
        {
            var now = App.Clock.GetUtcNow();
            if (stutter && now <= nextUpdate)
                return;
            slider.Value = value;
            nextUpdate = now + TimeSpan.FromMilliseconds(Random.Shared.Next(200, 600));
        }
    }

    void ShowStory() => storiesText.SetText(false, stories.ElementAtOrDefault(storyIndex + 1), []);

    void InitPortalLightsGlow()
    {
        foregroundLights.Alpha = 0.5f;
        GlowAnimation(foregroundLights, 0.5f, 1, 0, 2);
    }

    void ShowMapVisitLogoDelayed()
    {
        mapVisitLoadingLogo.Alpha = 0.5f;
        GlowAnimation(mapVisitLoadingLogo, 0.5f, 0.9f, 0, 1.3f);
    }

    /// <summary>Fades an image between two opacities, again and again, until the page is removed.</summary>
    void GlowAnimation(Graphic element, float minGlowOpacity, float maxGlowOpacity, float initialDelay, float time) =>
        App.Tweens.Value(SceneObject, element.Alpha, maxGlowOpacity, alpha =>
        {
            if (!isGettingKilled)
                element.Alpha = alpha;
        }, time, Ease.Linear, initialDelay, onEnd: () =>
        {
            if (!isGettingKilled)
                GlowAnimation(element, maxGlowOpacity, minGlowOpacity, 0, time);
        });

    void CheckBackgroundMusic()
    {
        if (!MapVisitLoadingMode && UserPrefs.GetInt(UserPrefs.prefKey.bckg_music_enabled, 1) == 1)
            SceneObject.Add(new AudioSource
            {
                Clip = ResourceManager.GetAudio("loading", ResourceManager.AudioType.others), Loops = true, Volume = 0.6f,
            }).Play();
    }

    void LoadingComplete()
    {
        isGettingKilled = true;
        Delay(Killed, 0.05f);
    }

    /// <summary>Removes the loading page and starts the game.</summary>
    /// <remarks>The method is static, because the page no longer exists after its scene is unloaded.</remarks>
    static void Killed()
    {
        // Get the controller before the scene is unloaded. If a reload has started, the controller is destroyed together with the scene.
        var controller = _appController;
        App.Scenes.Unload("loading");
        controller.ChangeState(loaderKilled);
        if (MapVisitLoadingMode)
            MapVisitBlurHandler.instance?.StartFadeInAnimation();
    }

    /// <summary>Called when a reload destroys the session's AppController.</summary>
    /// <remarks>
    /// Subscribes to the same controller again. This has no effect, because the next session has its own controller and loading page. After
    /// a completed start, this page no longer exists by then.
    /// </remarks>
    void Instance_OnDestroyEnd(SceneObject sender)
    {
        _appController.OnDestroyEnd -= Instance_OnDestroyEnd;
        if (!IsDestroyed)
            _appController.StateChanged += AppController_StateChangedHandler;
    }
}
