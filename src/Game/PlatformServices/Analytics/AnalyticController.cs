using static Pellorin.PlatformServices.AnalyticsService;

namespace Pellorin.PlatformServices;

/// <summary>Reports what happens in the game to the analytics services, in the form that each service expects.</summary>
/// <remarks>Any thread can call the methods, and failures never reach the caller. The object is kept when the game reloads.</remarks>
public sealed partial class AnalyticController
{
    static bool isSmartlookInitialized;

    /// <summary>The names of events that were already reported and must not be reported again until the game is closed.</summary>
    /// <remarks>A reload of the game does not clear the names.</remarks>
    static readonly HashSet<string> oneTimePerSessionLogsSent = [];

    MetrixManager? metrixManager;
    bool isAppsFlyerEnabled;
    DateTimeOffset lastStoryLog = App.Clock.GetUtcNow();
    DateTimeOffset initializeTime;

    static AnalyticController() => App.Starting += () =>
    {
        Instance = new();
        Services = new Dictionary<AnalyticsService, IAnalyticsService>();
        oneTimePerSessionLogsSent.Clear();
        isSmartlookInitialized = false;
    };

    public static AnalyticController Instance { get; private set; } = new();

    /// <summary>The clients through which the game sends events to the analytics services.</summary>
    /// <remarks>Events for a service without a client are dropped.</remarks>
    public static IReadOnlyDictionary<AnalyticsService, IAnalyticsService> Services { get; set; } =
        new Dictionary<AnalyticsService, IAnalyticsService>();

    public bool isMetrixEnabled => metrixManager != null;

    static AppController Controller => AppController.instance!;

    static bool IsGooglePlay => Controller.market is AppConfig.Market.GooglePlay or AppConfig.Market.BrackwynGooglePlay;

    static bool IsMetrixAllowed => !IsGooglePlay;

    /// <summary>Starts the analytics services for the current session.</summary>
    /// <remarks>Not called when the game plays against the local server.</remarks>
    public void Initialize() => Guard("An exception occured in Analytic Manager while trying to initialization:\n", () =>
    {
        initializeTime = App.Clock.GetUtcNow();
        Controller.StateChanged += AppController_StateChanged;
        SendToGameAnalytics("initialize", "");
        if (IsMetrixAllowed)
            if (Controller.appConfig.metrix_android == "")
                Qeltlogger.LogWarning("Metrix key is null or empty");
            else
                (metrixManager = new()).Initialize(Controller.appConfig.metrix_android);
        if (Controller.appConfig.appsFlyer_dev_key is { Length: > 0 } key)
        {
            Send(AppsFlyer, "initialize", key);
            isAppsFlyerEnabled = true;
        }
        InitializeSmartlook().LogFailure(nameof(InitializeSmartlook));
    });

    public void InitAdjust() => Guard("An exception occurred in AnalyticManager while trying to initialize Adjust: ", () =>
        Send(Adjust, "initialize",
            IsGooglePlay ? Controller.appConfig.adjust_app_token_GooglePlay : Controller.appConfig.adjust_app_token));

    /// <summary>Reports a purchase with real money to the analytics service Adjust.</summary>
    public void TrackRevenueByAdjust(int price, string currency) =>
        Guard("An exception occurred in AnalyticManager while trying to Track Revenue By Adjust.\n",
        () => Send(Adjust, "revenue",
            IsGooglePlay ? Controller.appConfig.adjust_revenue_event_GooglePlay : Controller.appConfig.adjust_revenue_event,
            ("price", price.ToString()), ("currency", currency)));

    void AppController_StateChanged(AppController sender, Events.StateChangeEventArgs args)
    {
        if (args.loadingState == AppController.LoadingStates.loaderKilled)
            Guard("An exception occured in Analytic Manager on AppController_StateChanged:\n", () =>
            {
                var player = Player.instance!;
                Qeltlogger.LogInfo("GameAnalytics: Setting player level for the recently loaded player in GameAnalytics "
                    + $"(which is level {player.level})");
                SetGameAnalyticsLevel(player.level);
                Qeltlogger.LogInfo($"GameAnalytics: Setting player id to 'pellorin_{player.id}'");
                SendToGameAnalytics("customId", $"pellorin_{player.id}");
            });
    }

    /// <summary>Starts to record how the player uses the game, with the recording service Smartlook.</summary>
    /// <remarks>Does nothing if the server's JavaScript program has disabled the recording.</remarks>
    async Task InitializeSmartlook()
    {
        try
        {
            while (AppController.instance is not { loadingState: AppController.LoadingStates.loaderKilled })
                await Task.Delay(TimeSpan.FromMilliseconds(100), App.Clock);
            if (!(await JsScript.Analytics.AnalyticsController.smartlookRecordSessionEnabledAsync()).AsBoolean())
                Qeltlogger.LogInfo("Smartlook is disabled");
            else if (isSmartlookInitialized)
                Qeltlogger.LogInfo("Smartlook already initialized");
            else
            {
                Qeltlogger.LogInfo("Initializing Smartlook");
                Send(Smartlook, "record", Controller.appConfig.smartlook_key, ("user", Player.instance!.id.ToString()));
                isSmartlookInitialized = true;
                Qeltlogger.LogInfo("Smartlook initialized");
            }
        }
        catch (Exception error)
        {
            Qeltlogger.LogError("An exception occured in Analytic Manager while trying to initialize Smartlook:\n" + error);
        }
    }

    /// <summary>
    /// Sends a message of the given type (<paramref name="kind"/>), such as "event" or "initialize", with its name and values to an
    /// analytics service.
    /// </summary>
    /// <remarks>Does nothing if the game has no client for the service.</remarks>
    internal static void Send(AnalyticsService service, string kind, string name, params (string Name, string Value)[] values)
    {
        if (Services.TryGetValue(service, out var client))
            client.Send(kind, name, values.ToDictionary(value => value.Name, value => value.Value));
    }

    /// <summary>
    /// Sends a message of the given type (<paramref name="kind"/>), such as "resource" or "progression", to the analytics service
    /// GameAnalytics.
    /// </summary>
    /// <remarks>The client of the service must be called on the game thread.</remarks>
    static void SendToGameAnalytics(string kind, string name, params (string Name, string Value)[] values)
    {
        if (Services.ContainsKey(GameAnalytics))
            App.MainThread.Run(() => Guard("GameAnalytics: ", () => Send(GameAnalytics, kind, name, values)));
    }

    static void Guard(string failure, Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Qeltlogger.LogError(failure + error);
        }
    }
}
