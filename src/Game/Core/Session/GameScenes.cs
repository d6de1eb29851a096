namespace Pellorin.Core;

/// <summary>
/// Defines the contents of the game's three scenes: "preload" starts the process, "loading" starts a session, and "main" contains the city.
/// </summary>
static class GameScenes
{
    public static void Register()
    {
        App.Scenes.Register("preload", () => [Persistence(), new("Preload") { new PreloadProcess() }]);
        App.Scenes.Register("loading", () => [Session(), LoadingPage.Build()]);
        App.Scenes.Register("main", () =>
        [
            Sky.Build(), City(), Camera(), Counters.Build(), TaskOverlay.Build(), MapVisitBlurHandler.Build(), OverPopups(),
            GUIBlocker.Build(),
        ]);
    }

    /// <summary>Creates the object that keeps data from one session to the next, until the process ends.</summary>
    static SceneObject Persistence() => new("Persistence") { new PersistanceScript(), new LoadAttempts() };

    /// <summary>Creates the object that holds the managers of a session, from the loading page until the next reload.</summary>
    /// <remarks>AppController must be the last component, because it uses the others as soon as it is created.</remarks>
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
        new SceneObject("Ships") { new CoopShipMovementManager(), new HarborShipMovementManager() },
        new SceneObject("Characters") { new MovingCharacterBuilder() },
        // The collider covers the whole ground, so that every touch in the city hits something.
        new SceneObject("Ground") { new BoxCollider { Size = new(100, 0, 100) }, new TileTouchHandler() },
        FullScreenStoryContainer.Build(),
    };

    /// <summary>Creates the canvas for elements that are drawn above popups, such as tooltips and toasts.</summary>
    /// <remarks>Toasts have their own object, which is inactive while there are none.</remarks>
    static SceneObject OverPopups() => new("Canvas", GUIUtils.FullScreen())
    {
        new Canvas { Order = CanvasOrder.OverPopups },
        new ScreenController(),
        new ToolTipManager(),
        new SceneObject("Toasts", Box.Fill()) { new ToastManager() },
    };

    /// <summary>Creates the camera that shows the city.</summary>
    /// <remarks>It looks at a point a little beside the center of the map. It first shows the whole city and then zooms in.</remarks>
    static SceneObject Camera() => new("CameraRig", new() { LocalPosition = new(0.8f, 0, -0.15f) })
    {
        new CameraPan(),
        new SceneObject("Camera") { new WorldCamera { OrthographicSize = 4 } },
    };
}
