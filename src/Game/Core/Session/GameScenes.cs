namespace Pellorin.Core;

/// <summary>What the game's three scenes hold. "preload" opens a process, "loading" a session, "main" is the city.</summary>
static class GameScenes
{
    public static void Register()
    {
        App.Scenes.Register("preload", () => [Persistence(), new("Preload") { new PreloadProcess() }]);
        App.Scenes.Register("loading", () => [Session(), LoadingPage.Build()]);
        App.Scenes.Register("main", () =>
        [
            Sky.Build(), City(), Camera(), Counters.Build(), TaskOverlay.Build(), MapVisitBlurHandler.Build(), OverPopups(), GUIBlocker.Build(),
        ]);
    }

    /// <summary>Outlives all sessions.</summary>
    static SceneObject Persistence() => new("Persistence") { new PersistanceScript(), new LoadAttempts() };

    /// <summary>
    /// Lives from the loading page to the next reload: all that is needed before the city is there and after the page is
    /// gone. The controller comes last, since it puts the others to work.
    /// </summary>
    static SceneObject Session() => new("Session")
    {
        new GameManager(),
        new ServerMessageManager(),
        new TimeManager(),
        new NetworkManager(),
        new UserManager(),
        new Player(),
        new OrderProvider(),
        new ScriptEngine(),
        new JsScriptEngine(),
        new Localization(),
        new ChatWatchdogHandler(),
        new SocialManager(),
        new CrashMonitoringManager(),
        new SceneObject("Sound") { new SoundManager() },
        new SceneObject("Screens", Box.Fill()) { new Canvas { Order = CanvasOrder.Screens }, new Navigator() },
        new SceneObject("Popups", Box.Fill()) { new Canvas { Order = CanvasOrder.Popups }, new PopupManager() },
        new AppController(),
    };

    static SceneObject City() => new("City")
    {
        new SceneManager(),
        new QualityManager(),
        new TileManager2(),
        new ProperPositionFactory(),
        new InputManager(),
        new RateUsSystem(),
        new AchievementLoader(),
        new BazaarGameHub(),
        new QuestController(),
        new TrainingManager(),
        new TrainingManager2(),
        new UserMQTTNotificationManager(),
        new TribeChatController(),
        new HarborChatController(),
        new CoopManager(),
        new InviteFriendController(),
        new PurchaseManager(),
        new AdsManager(),
        new CelebrationManager(),
        ResourceManager.InstantiatePrefab("LightHousePrefab", ResourceManager.PrefabType.buildings)!,
        new SceneObject("Ships") { new CoopShipMovementManager() },
        new SceneObject("Characters") { new MovingCharacterBuilder() },
        // whatever is touched in the city, there is ground below it
        new SceneObject("Ground") { new BoxCollider { Size = new(100, 0, 100) }, new TileTouchHandler() },
        FullScreenStoryContainer.Build(),
    };

    /// <summary>The toasts have an object of their own, which is off while there are none.</summary>
    static SceneObject OverPopups() => new("Canvas", GUIUtils.FullScreen())
    {
        new Canvas { Order = CanvasOrder.OverPopups },
        new ScreenController(),
        new ToolTipManager(),
        new SceneObject("Toasts", Box.Fill()) { new ToastManager() },
    };

    /// <summary>The first look is at the whole city; from there the camera comes near, a little beside the middle of the map.</summary>
    static SceneObject Camera() => new("CameraRig", new() { LocalPosition = new(0.8f, 0, -0.15f) })
    {
        new CameraPan(),
        new SceneObject("Camera") { new WorldCamera { OrthographicSize = 4 } },
    };
}
