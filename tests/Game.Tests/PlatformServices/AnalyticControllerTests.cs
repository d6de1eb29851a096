/*
 * Checks which analytics services receive which events when they are logged through the controller
 * of a started game. Begin has to run first in a test: it starts the session, waits until loading
 * is over, puts a recorder in place of each service and then empties the list. The recorders share
 * that one list, so a test compares both the receivers and the order in which they were called.
 */
namespace Pellorin.PlatformServices;

public sealed class AnalyticControllerTests : SessionTest
{
    readonly List<string> told = [];

    static AnalyticController Analytics => AnalyticController.Instance;

    void Begin(AppConfig.Market market)
    {
        // The marker values differ, so an expected line such as "Metrix lvl10" shows which config
        // entry the event name came from.
        Configure = config =>
            (config.market, config.appsFlyer_dev_key, config.metrix_reach_level_10, config.metrix_purchase, config.metrix_has_purchased) =
            (market, "key", "lvl10", "paid", "bought");
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
        Controller.appConfig.connection = AppConfig.Connection.mycountry;
        Controller.appConfig.metrix_android_appID[AppConfig.Connection.mycountry] = "metrix";
        AnalyticController.Services = Enum.GetValues<AnalyticsService>()
            .ToDictionary(service => service, IAnalyticsService (service) => new Recorder(service, told));
        Analytics.Initialize();
        // Whatever the services were told during initialization is dropped here, so the expected
        // lists hold only what the test logs.
        told.Clear();
    }

    /// <summary>
    /// A level is reported whole and by digit: 5 gives level_0x and level_x5, 10 gives level_1x and
    /// level_x0. Metrix hears of level 10 in the Cafebazaar case but not in the GooglePlay case. A
    /// price of 0.125 is 12.5 hundredths and must arrive as the amount 12.
    /// </summary>
    [Theory]
    [InlineData(AppConfig.Market.Cafebazaar, "levelup", "level=5",
        "AppCenter Event:levelup", "GameAnalytics 5", "GameAnalytics level_0x", "GameAnalytics level_x5", "AppsFlyer af_level_achieved",
        "AppsFlyer pellorin_levelup_5")]
    [InlineData(AppConfig.Market.Cafebazaar, "levelup", "level=10",
        "AppCenter Event:levelup", "GameAnalytics 10", "GameAnalytics level_1x", "GameAnalytics level_x0", "Metrix lvl10",
        "AppsFlyer af_level_achieved",
        "AppsFlyer pellorin_levelup_10")]
    [InlineData(AppConfig.Market.GooglePlay, "levelup", "level=10",
        "AppCenter Event:levelup", "GameAnalytics 10", "GameAnalytics level_1x", "GameAnalytics level_x0", "AppsFlyer af_level_achieved",
        "AppsFlyer pellorin_levelup_10")]
    [InlineData(AppConfig.Market.Cafebazaar, "levelup", "", "AppCenter Event:levelup")]
    [InlineData(AppConfig.Market.Cafebazaar, "Tutorial Steps", "StepIndex=7,StepName=intro", "AppCenter Event:Tutorial Steps",
        "GameAnalytics TutorialStep:107_intro")]
    [InlineData(AppConfig.Market.Cafebazaar, "PurchaseVerificationResult", "Succeed=False", "AppCenter Event:PurchaseVerificationResult")]
    [InlineData(AppConfig.Market.Cafebazaar, "PurchaseVerificationResult", "Succeed=True,Currency=USD,RealPrice=0.125,Revenue=3,SKU=small",
        "AppCenter Event:PurchaseVerificationResult", "GameAnalytics small amount=12", "Metrix bought", "Metrix paid",
        "AppMetrica PurchaseVerificationResult",
        "AppsFlyer af_purchase")]
    [InlineData(AppConfig.Market.Cafebazaar, "AnythingElse", "", "AppCenter Event:AnythingElse")]
    public void Each_analytics_service_receives_only_the_events_meant_for_it(AppConfig.Market market, string name, string parameters,
        params string[] expected)
    {
        Begin(market);
        // Without RemoveEmptyEntries, an empty text would give one pair without a value, and
        // pair[1] would be out of range.
        Analytics.LogEvent(name, parameters.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(pair => pair.Split('='))
            .ToDictionary(pair => pair[0], pair => pair[1]));
        Assert.Equal(expected, told);
    }

    [Fact]
    public void A_loading_state_is_logged_in_each_session_and_once_for_the_process()
    {
        Begin(AppConfig.Market.Cafebazaar);
        // The second call must add only the AppLoadingState entry, because the SessionStart entry
        // was already sent by the first.
        for (var i = 0; i < 2; i++)
            Analytics.LogAppLoadingState(AppController.LoadingStates.loaded);
        // The null and blank parts are left out of the joined name, which becomes UX:PopupOpen:x.
        Analytics.LogUXAction("PopupOpen", null, "x", " ");
        Assert.Equal(["AppCenter AppLoadingState:loaded", "AppCenter SessionStartAppLoadingState:loaded",
            "AppCenter AppLoadingState:loaded",
            "AppCenter Event:UX:PopupOpen:x", "GameAnalytics UX:PopupOpen:x"], told);
    }

    sealed class Recorder(AnalyticsService service, List<string> told) : IAnalyticsService
    {
        /// <summary>
        /// A business event must carry an "amount", or the lookup throws.
        /// </summary>
        public void Send(string kind, string name, IReadOnlyDictionary<string, string> values) =>
            told.Add($"{service} {name}{(kind == "business" ? " amount=" + values["amount"] : "")}");
    }
}
