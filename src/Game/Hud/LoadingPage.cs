using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Hud;

/// <summary>Covers the start of a session, and ends it: once the city is there it goes, and the game begins.</summary>
public sealed partial class LoadingPage : DravelObject
{
    /// <summary>The value of the last state that counted.</summary>
    float progress;

    List<string> stories = [];
    int storyIndex;
    bool isGettingKilled;
    DateTimeOffset nextUpdate;

    /// <summary>The load goes to another player's city, or comes back from one.</summary>
    public static bool MapVisitLoadingMode { get; set; }

    /// <summary>A load has failed and is tried again.</summary>
    public static bool Retrying { get; set; }

    protected override Task OnCreated()
    {
        SceneObject.Box.RightToLeft = _localization.isRTL;
        _appController.OnDestroyEnd += Instance_OnDestroyEnd;
        mapVisitLoadingContainer.Active = MapVisitLoadingMode;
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
        Delay(CheckBackgroundMusic, 0.2f); // the picture comes first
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

    /// <summary>A fresh page ignores the first state, whose progress is 0.</summary>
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

    /// <returns>How much of the bar is full in a state, and the seconds that it takes to get there.</returns>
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

    /// <param name="stutter">In jumps, as work goes on.</param>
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

    /// <summary>Fades to the one end, then back to the other, until the page goes.</summary>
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

    /// <summary>Once the scene is unloaded this page is gone.</summary>
    static void Killed()
    {
        var controller = _appController; // a reload that has begun takes it along with the scene
        App.Scenes.Unload("loading");
        controller.ChangeState(loaderKilled);
        if (MapVisitLoadingMode)
            MapVisitBlurHandler.instance?.StartFadeInAnimation();
    }

    /// <summary>Also called at the next reload, when this page is long gone.</summary>
    void Instance_OnDestroyEnd(SceneObject sender)
    {
        _appController.OnDestroyEnd -= Instance_OnDestroyEnd;
        if (!IsDestroyed)
            _appController.StateChanged += AppController_StateChangedHandler;
    }
}
