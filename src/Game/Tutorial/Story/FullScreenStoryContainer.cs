namespace Pellorin.Tutorial;

/// <summary>
/// The opening story that a new player sees before the game starts, with several pages and the landing of a spaceship.
/// </summary>
/// <remarks>
/// The player taps to continue with the next page. The camera and the tutorial wait until the story has ended. The music starts after the
/// first page.
/// </remarks>
public sealed class FullScreenStoryContainer : DravelObject
{
    /// <summary>If the player taps more often than this within a second, the game skips the whole opening story.</summary>
    const int MostTaps = 4;

    /// <summary>The duration of the spaceship's landing at the end of the story, in seconds.</summary>
    const float LandingTime = 4;

    readonly List<FullScreenStoryPage> storyPages = [];
    readonly Picture background = new(Kit.Night);
    int curStoryPageIndex = -1;
    bool isClosing;

    /// <summary>Whether the background music must wait, because the beginning of the opening story is silent.</summary>
    public static bool IsInNoMusicPhase { get; internal set; } = true;

    /// <summary>Whether the game has decided if this player sees the opening story.</summary>
    public static bool isInitialized { get; private set; }

    /// <summary>Whether the opening story has ended, or the player does not need to see it.</summary>
    public static bool isFinished { get; private set; }

    /// <summary>Whether the current page of the opening story has fully appeared, so that a tap continues with the next page.</summary>
    public static bool isPageAdvancableYet { get; private set; }

    public static string[] storyPageNames { get; private set; } = [];

    /// <summary>The number of taps on the opening story during the last second.</summary>
    public int touchCount { get; private set; }

    public static SceneObject Build()
    {
        // This state is static, and other code may wait for the story before it starts. A new session can show another city, so the state
        // must be reset here.
        (IsInNoMusicPhase, isInitialized, isFinished, isPageAdvancableYet) = (true, false, false, false);
        var story = new FullScreenStoryContainer();
        return new("Story", GUIUtils.FullScreen(), active: false)
        {
            new Canvas { Order = CanvasOrder.Story },
            story.background,
            new Button(() => story.OnBackgroundClicked().LogFailure(story)) { PressedScale = 1, AllowsQuickClicks = true },
            story,
        };
    }

    /// <summary>Starts the opening story for a new player, or lets the game continue without the story.</summary>
    /// <remarks>The story does not appear if the player has experience points, and in another player's city.</remarks>
    public static void Init()
    {
        if (_player.xp > 0 || AppController.MAP_VISIT)
        {
            ContinueWithoutStory();
            _appController.InvokeAuthenticateSocial(5);
            return;
        }
        if (Find() is not { } story)
        {
            ContinueWithoutStory(); // Otherwise the music, the tutorial and the camera would wait forever for the end of the story.
            return;
        }
        story.SceneObject.Active = true;
        isInitialized = true;
    }

    public static async Task WaitUntilCompleted()
    {
        while (!isInitialized)
            await Task.Delay(TimeSpan.FromMilliseconds(100), App.Clock);
        while (!isFinished)
            await Task.Delay(TimeSpan.FromMilliseconds(100), App.Clock);
    }

    /// <summary>
    /// Returns the A/B test group that decides which version of the opening story the player sees. 0 means only the spaceship's landing.
    /// </summary>
    public static int GetFullScreenStoryTestGroup()
    {
        var group = AskForGroup();
        Qeltlogger.LogInfoFormat("FullScreenStoryContainer: initial story group: {0}.", group);
        return group;
    }

    internal static int AskForGroup()
    {
        try
        {
            return _scriptEngine.EvaluateFormula("initial_story_test_group").AsInt;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("FullScreenStoryContainer: initial_story_test_group failed: {0}", error);
            return 0;
        }
    }

    protected override Task OnCreated()
    {
        var group = GetFullScreenStoryTestGroup();
        if (group == 0)
        {
            storyPageNames = [];
            IsInNoMusicPhase = false;
            Delay(() => Close().LogFailure(this), 0.1f);
            return Task.CompletedTask;
        }
        storyPageNames = ["InitialStory1", $"InitialStory2_g{group}", $"InitialStory3_g{group}", $"InitialStory4_g{group}"];
        CreateStoryPages();
        Delay(() => AdvanceStoryPage().LogFailure(this), 1);
        return Task.CompletedTask;
    }

    static void ContinueWithoutStory() => (isInitialized, isFinished, IsInNoMusicPhase) = (true, true, false);

    static FullScreenStoryContainer? Find()
    {
        var found = App.Scenes.Find<FullScreenStoryContainer>(includeInactive: true);
        if (found == null)
            Qeltlogger.LogError("FullScreenStoryContainer object not found.");
        return found;
    }

    /// <summary>Creates all pages of the opening story, of which only the first one is visible at the start.</summary>
    void CreateStoryPages()
    {
        foreach (var name in storyPageNames)
        {
            var made = ResourceManager.InstantiatePrefab(name, ResourceManager.PrefabType.fullScreenStories);
            if (made?.Get<FullScreenStoryPage>() is { } page)
                storyPages.Add(page);
            else
                Qeltlogger.LogError($"Story page {name} does not contain FullScreenStoryPage script.");
        }
        foreach (var page in storyPages.AsEnumerable().Reverse())
        {
            page.SceneObject.Active = page == storyPages[0];
            SceneObject.Add(page.SceneObject);
        }
    }

    /// <summary>Continues with the next page of the opening story, or ends the story after the last page.</summary>
    /// <remarks>The next page appears behind the current page while that one fades out.</remarks>
    async Task AdvanceStoryPage()
    {
        var last = storyPages.ElementAtOrDefault(curStoryPageIndex);
        var page = storyPages.ElementAtOrDefault(++curStoryPageIndex);
        isPageAdvancableYet = false;
        if (page != null)
        {
            page.SceneObject.Active = true;
            page.ActivateAnimation();
            page.SetStoryText().LogFailure(this);
        }
        if (last != null)
        {
            last.CloseRequested -= Page_CloseRequested;
            await last.RunExitAnimationAsync();
            if (IsOver)
                return;
            last.SceneObject.Active = false;
            IsInNoMusicPhase = false;
            await Wait(0.3f);
            if (IsOver)
                return;
        }
        if (page == null)
        {
            await Close();
            return;
        }
        AnalyticController.Instance.LogStoryDetailed($"initial_g{AskForGroup()}_{curStoryPageIndex}");
        AnalyticController.Instance.LogStoryPageNumberForFunnel(curStoryPageIndex);
        await page.RunEntranceAnimationAsync();
        if (IsOver)
            return;
        page.CloseRequested += Page_CloseRequested;
        isPageAdvancableYet = true;
    }

    /// <summary>
    /// Whether the opening story has ended while a page was still moving, because the player has skipped the story or the game has
    /// reloaded.
    /// </summary>
    bool IsOver => isClosing || IsDestroyed;

    async Task OnBackgroundClicked()
    {
        if (isClosing || storyPages.Count == 0)
            return;
        touchCount++;
        Delay(DecreaseTouchCount, 1);
        if (touchCount > MostTaps)
        {
            await SkipAll();
            return;
        }
        if (!isPageAdvancableYet
            || storyPages.ElementAtOrDefault(curStoryPageIndex) is not { IsCurrentlyHandlingTouchInternally: false } page)
            return;
        if (page.properAnimatedText is { } text && text.GetAnimationActivity())
            text.CutAnimation();
        else
            await AdvanceStoryPage();
    }

    void DecreaseTouchCount() => touchCount--;

    void Page_CloseRequested(object? sender, EventArgs args) => AdvanceStoryPage().LogFailure(this);

    async Task SkipAll()
    {
        AnalyticController.Instance.LogStoryDetailed($"initial_skipall_g{AskForGroup()}_{curStoryPageIndex}");
        for (var i = Math.Max(curStoryPageIndex, 0); i < storyPages.Count; i++)
            AnalyticController.Instance.LogStoryPageNumberForFunnel(i);
        SceneObject.Active = false;
        await Close();
    }

    async Task Close()
    {
        if (isClosing)
            return;
        isClosing = true;
        IsInNoMusicPhase = false; // The music normally starts after the first page, which the player may have skipped.
        if (SceneObject.Active)
            App.Tweens.Value(SceneObject, 1, 0, SetBackgroundAlpha, 0.25f, delay: 0.25f);
        var group = AskForGroup();
        AnalyticController.Instance.LogStoryDetailed($"initial_g{group}_rocketAnimation");
        await RocketAnimation();
        if (IsDestroyed)
            return;
        SceneObject.Active = false;
        AnalyticController.Instance.LogStoryDetailed($"initial_g{group}_mentor");
        MoveCameraToInitialMentorState().LogFailure(this);
        isFinished = true;
        _appController.InvokeAuthenticateSocial(1);
    }

    void SetBackgroundAlpha(float a) => background.Alpha = a;

    async Task RocketAnimation()
    {
        if (FindBuilding(MapElement.Type.spaceship) is not { } ship)
        {
            Qeltlogger.LogError("Rocket Building not found!");
            return;
        }
        if (ship.SceneObject.GetInChildren<SpaceshipBodyDecorator>() is not { } body)
        {
            Qeltlogger.LogError("Rocket Building decorator not found!");
            return;
        }
        body.StartLandingAnimation();
        _cameraPan.MovetoImmediate(ship.Transform.Position + new Vector3(-0.9f, 0, 0.9f), Vector2.Zero);
        await Wait(LandingTime);
    }

    /// <summary>Moves the camera to the building of the friends' club, where the mentor's first message follows.</summary>
    async Task MoveCameraToInitialMentorState()
    {
        try
        {
            if (FindBuilding(MapElement.Type.club) is not { } club)
            {
                Qeltlogger.LogError("Building not found!");
                return;
            }
            _cameraPan.Moveto(club.Transform.Position, Vector2.Zero);
            var isScripted = TrainingManager2.instance is { } script && await script.isTutorial2Enabled();
            if (!IsDestroyed)
                _cameraPan.Zoomto(isScripted ? 1.3f : 2);
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("Error while moving camera to initial mentor state: {0}", error);
        }
    }

    static Building? FindBuilding(MapElement.Type type) => _sceneManager.mapElements.GetAll(type).OfType<Building>().FirstOrDefault();

    static Task Wait(float seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), App.Clock);
}
