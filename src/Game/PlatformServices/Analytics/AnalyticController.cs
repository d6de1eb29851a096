using static Pellorin.PlatformServices.AnalyticsService;

namespace Pellorin.PlatformServices;

/// <summary>
/// Tells the analytics services what happens, each in its own way. Any thread may call, and no caller ever sees a failure. It lives as long
/// as the process.
/// </summary>
public sealed partial class AnalyticController
{
    static bool isSmartlookInitialized;

    /// <summary>Told once in a process, however often the game begins anew.</summary>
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

    /// <summary>The clients. What is told to a service without one goes nowhere.</summary>
    public static IReadOnlyDictionary<AnalyticsService, IAnalyticsService> Services { get; set; } =
        new Dictionary<AnalyticsService, IAnalyticsService>();

    public bool isMetrixEnabled => metrixManager != null;

    static AppController Controller => AppController.instance!;

    static bool IsGooglePlay => Controller.market is AppConfig.Market.GooglePlay or AppConfig.Market.BrackwynGooglePlay;

    static bool IsMetrixAllowed => !IsGooglePlay;

    /// <summary>With each session; the local connection goes without.</summary>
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
        Send(Adjust, "initialize", IsGooglePlay ? Controller.appConfig.adjust_app_token_GooglePlay : Controller.appConfig.adjust_app_token));

    /// <summary>Real money that the player has paid.</summary>
    public void TrackRevenueByAdjust(int price, string currency) => Guard("An exception occurred in AnalyticManager while trying to Track Revenue By Adjust.\n",
        () => Send(Adjust, "revenue", IsGooglePlay ? Controller.appConfig.adjust_revenue_event_GooglePlay : Controller.appConfig.adjust_revenue_event,
            ("price", price.ToString()), ("currency", currency)));

    void AppController_StateChanged(AppController sender, Events.StateChangeEventArgs args)
    {
        if (args.loadingState == AppController.LoadingStates.loaderKilled)
            Guard("An exception occured in Analytic Manager on AppController_StateChanged:\n", () =>
            {
                var player = Player.instance!;
                SetGameAnalyticsLevel(player.level);
                Qeltlogger.LogInfo($"GameAnalytics: Setting player id to 'pellorin_{player.id}'");
                SendToGameAnalytics("customId", $"pellorin_{player.id}");
            });
    }

    /// <summary>Records how the game is played, if the script program wants it.</summary>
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

    /// <summary>A service that begins with a key stays off without one.</summary>
    internal static void Send(AnalyticsService service, string kind, string name, params (string Name, string Value)[] values)
    {
        if (Services.TryGetValue(service, out var client))
            client.Send(kind, name, values.ToDictionary(value => value.Name, value => value.Value));
    }

    /// <summary>Its client wants the game thread.</summary>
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
