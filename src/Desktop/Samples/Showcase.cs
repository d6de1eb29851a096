using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.Desktop;

/// <summary>Opens what the command line requests, such as a popup with sample data, and detects when it is completely visible.</summary>
/// <remarks>The command line can also request the loading page or the running game itself.</remarks>
sealed class Showcase(Options options)
{
    /// <summary>The time until a popup or screen is completely visible, in seconds.</summary>
    /// <remarks>Popups open with an animation, and images are rendered when they are first displayed.</remarks>
    const double SecondsToSettle = 1.6;

    /// <summary>
    /// The time until a sample with customers, traders or data from the server's JavaScript program is completely visible, in seconds.
    /// </summary>
    const double SecondsToWalkIn = 3;

    /// <summary>
    /// The time until a sample with a ship, a chest or a text that appears letter by letter is completely visible, in seconds.
    /// </summary>
    const double SecondsToSail = 8;

    /// <summary>The time until the progress bar of the loading page is half full, in seconds.</summary>
    const double SecondsOfLoading = 2.5;

    /// <summary>The popups that the command-line option --show opens by the name of their type, each with its sample data.</summary>
    static readonly Dictionary<PopupManager.PopupType, object> popups = new()
    {
        [simpleConfirm] = new Dictionary<string, object>
        {
            ["title"] = "popup_notify_invitation_title", ["message"] = "popup_notify_invitation_message",
        },
        [simpleConfirm2] = new Dictionary<string, object> { ["title"] = "", ["message"] = "exit_desc" },
        [confirmList] = Answers("mapvisit_player_not_available_title", "mapvisit_player_not_available_message",
            "mapvisit_player_not_available_button"),
        [confirmList2] = Answers("popup_update_title", "popup_update_notice_message",
            "popup_update_button_0", "popup_update_notice_button_1"),
        [noInternetConnection] = Answers("no_internet_connection_title", "no_internet_connection_message", "retry_button"),
        [consumeGem] = new Dictionary<string, object> { ["title"] = "caravan_call_message", ["gemCount"] = 3 },
        [info] = "coop",
        [nextLevelInfo] = new Dictionary<string, object>(),
        [donateRequest] = new Dictionary<string, object> { ["overlayEnabled"] = true },
        [mobileNumberRequest] = new Dictionary<string, object> { ["title"] = "mobile_number_title", ["message"] = "mobile_number_message" },
        [selectLanguage] = new Dictionary<string, object> { ["overlayEnabled"] = true },
        [socialAccountLogin] = new PlayerRecord { Name = "Yara", Level = 14, Xp = 6300 },
        [account] = new Dictionary<string, object>(),
        [rateUsConfirm] = new Dictionary<string, object>
        {
            ["title"] = "popup_notify_rateus_title", ["message"] = "popup_notify_rateus_message",
        },
        [hiddenMenu] = new Dictionary<string, object>(),
        [serverMessage] = new Dictionary<string, object> { ["inboxMessage"] = SampleSocial.News },
        [playerProfile] = new Dictionary<string, object> { ["overlayEnabled"] = true, ["playername"] = "Sahar" },
        [likersList] = new Dictionary<string, object>(),
        [leagues] = new Dictionary<string, object> { ["overlayEnabled"] = true },
        [insertInvitation] = new Dictionary<string, object>(),
        [invitationMentor] = new Dictionary<string, object>(),
        [vandrelregisterphone] = new Dictionary<string, object>(),
        [vandrelafterregistration] = new Dictionary<string, object>(),
        [CafebazaarInfo] = new Dictionary<string, object>(),
        [waiting] = new Dictionary<string, object> { ["message"] = "receiving_information" },
    };

    /// <summary>The actions that open screens and other samples, by their names for the command-line option --show.</summary>
    static readonly Dictionary<string, Action> screens = new()
    {
        ["page"] = SampleScreens.OpenPage, ["sheet"] = SampleScreens.OpenSheet,
        ["kit"] = KitPage.Open, ["cards"] = KitPage.OpenCards, ["rewards"] = SampleRewards.Fly, ["tribe"] = SampleChat.Open,
        ["inbox"] = SampleSocial.OpenInbox, ["friends"] = () => SampleSocial.OpenClub(FriendListView.Type.allFriends),
        ["invited"] = () => SampleSocial.OpenClub(FriendListView.Type.invitedFriends),
        ["discovery"] = () => SampleSocial.OpenClub(FriendListView.Type.discovery),
        ["tribeProfile"] = () => SampleSocial.OpenTribe(TribeBaseView.Type.profile),
        ["tribeSearch"] = () => SampleSocial.OpenTribe(TribeBaseView.Type.search), ["otherTribe"] = SampleSocial.OpenOtherTribe,
        ["noTribe"] = SampleSocial.HideTribe, ["gift"] = SampleSocial.GiveGift,
        ["rankings"] = () => SampleSocial.OpenRankings(RankingTab.Types.like),
        ["rankingsXp"] = () => SampleSocial.OpenRankings(RankingTab.Types.xp),
        ["rankingsLeague"] = () => SampleSocial.OpenRankings(RankingTab.Types.league),
        ["rankingsTribe"] = () => SampleSocial.OpenRankings(RankingTab.Types.tribe),
        ["invite"] = () => Navigator.instance!.Push(Navigator.ScreenType.inviteFriends),
        ["visit"] = () => GameManager.instance!.VisitMap("Sahar", flushEvents: true),
        ["achievements"] = SampleQuests.OpenAchievements, ["day3"] = () => SampleQuests.OpenDay(3),
        ["day7"] = () => SampleQuests.OpenDay(7),
        ["quests"] = () => SampleQuests.OpenQuests(isRunning: false), ["tournament"] = () => SampleQuests.OpenQuests(isRunning: true),
        ["banner"] = SampleQuests.ShowBanner, [nameof(cafebazaarYalda)] = SampleQuests.OfferTournament,
        ["store"] = () => SampleStore.Open(PurchaseScreen.ViewTypes.Shop),
        ["bundles"] = () => SampleStore.Open(PurchaseScreen.ViewTypes.Bundles),
        ["exchanges"] = () => SampleStore.Open(PurchaseScreen.ViewTypes.exchanges), ["sale"] = SampleStore.OpenSale,
        ["promotion"] = () => Navigator.instance!.Push(Navigator.ScreenType.purchasepromote),
        ["merchant"] = () => Navigator.instance!.Push(Navigator.ScreenType.bobbypromote),
        ["sold-out"] = SampleStore.OpenSoldOut, ["advert"] = SampleStore.Watch, ["purchase"] = SampleStore.Buy,
        ["exchanging"] = SampleStore.Exchange,
        ["settings"] = () => SampleAccount.OpenSettings(SettingsScreen.Tabs.settings),
        ["contact"] = () => SampleAccount.OpenSettings(SettingsScreen.Tabs.contact_us),
        ["story1"] = () => SampleStory.Open(1), ["story2"] = () => SampleStory.Open(2),
        ["story3"] = () => SampleStory.Open(3), ["story4"] = () => SampleStory.Open(4),
        ["orders"] = () => SampleTrade.Open(MapElement.Type.order), ["dealer"] = () => SampleTrade.Open(MapElement.Type.tradeCenter),
        ["many-customers"] = SampleTrade.ShowManyCustomers, ["one-customer"] = SampleTrade.ShowOneCustomer,
        ["caravansary"] = () => SampleTrade.Open(MapElement.Type.caravansary), ["caravans"] = SampleTrade.ShowCaravans,
        ["warehouse"] = () => SampleTrade.Open(MapElement.Type.storage), ["queue"] = SampleFactories.OpenQueue,
        ["field"] = SampleFactories.ShowField, ["food"] = SampleFactories.Feed, ["sell"] = SampleFactories.Sell,
        ["league"] = () => SampleTrade.ShowLeagueShip(null), ["league-coming"] = () => SampleTrade.ShowLeagueShip(60),
        ["league-here"] = () => SampleTrade.ShowLeagueShip(-60), ["league-gone"] = () => SampleTrade.ShowLeagueShip(-6000),
        ["race"] = SampleRace.OpenScreen, ["enrolment"] = () => Navigator.instance!.Push(Navigator.ScreenType.coop),
        ["pier"] = SampleRace.ShowShip, ["ship"] = () => SampleRace.OpenShip(isComing: false),
        ["ship-coming"] = () => SampleRace.OpenShip(isComing: true),
        ["league-ship"] = () => SampleRace.OpenLeagueShip(0, 9000), ["league-ship-coming"] = () => SampleRace.OpenLeagueShip(900, 9000),
        ["chest"] = () => SampleRace.OpenReward(640), ["no-chest"] = () => SampleRace.OpenReward(100),
        ["menu"] = () => SampleCity.OpenMenu(-1), ["homes"] = () => SampleCity.OpenMenu(0), ["animals"] = () => SampleCity.OpenMenu(2),
        ["decorations"] = () => SampleCity.OpenMenu(5), ["producers"] = () => SampleCity.OpenMenu(1),
        ["laboratories"] = () => SampleCity.OpenMenu(3),
        ["placing"] = SampleCity.Place, ["blocked"] = SampleCity.PlaceOnAnother,
        ["editing"] = SampleCity.Edit, ["home"] = SampleCity.OpenHome, ["land"] = SampleCity.OpenLand,
        ["decoration"] = SampleCity.OpenDecoration, ["catalogue"] = SampleCity.OpenCatalogue,
        ["mentor-talks"] = SampleTutorial.Talk, ["task"] = SampleTutorial.ShowTask,
        ["arrow"] = SampleTutorial.PointAtButton, ["arrow-in-city"] = SampleTutorial.PointAtRabbit,
        ["sickle"] = () => SampleTutorial.Explain(PopupManager.PopupType.wheatTraining),
        ["laboratory"] = () => SampleTutorial.Explain(PopupManager.PopupType.factoryTraining),
        ["level-2"] = () => SampleTutorial.Celebrate(2), ["level-3"] = () => SampleTutorial.Celebrate(3),
        ["level-9"] = () => SampleTutorial.Celebrate(9),
    };

    /// <summary>Adds a sample for each state of the account dialog, such as "account-selectName".</summary>
    static Showcase()
    {
        screens[nameof(vandrelcompleteregistration)] = SampleAccount.OpenRegistration;
        foreach (var state in Enum.GetValues<UserPassPopup.States>())
            screens["account-" + state] = () => SampleAccount.OpenDialog(state);
    }

    double? settledAt;

    /// <summary>A description of what the command line requests, such as "the loading page", for error messages.</summary>
    public string Awaited =>
        options.Show is { } name ? $"\"{name}\"" : options.AtLoading ? "the loading page" : "the running game";

    /// <summary>The names of the samples that need <see cref="SecondsToWalkIn"/> until they are completely visible.</summary>
    /// <remarks>In these samples, characters have to walk in, or the server's JavaScript program has to provide data.</remarks>
    static readonly string?[] slowSamples =
        ["race", "orders", "many-customers", "one-customer", "caravansary", "caravans", "dealer", "sickle", "laboratory", "mentor-talks",
            "quests", "tournament", "banner"];

    static bool IsPlaying => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled } && CameraStands;

    static bool CameraStands => CameraPan.instance is not ({ isZooming: true } or { isMoving: true });

    /// <summary>All names that the command-line option --show accepts.</summary>
    public static string[] Names => [.. popups.Keys.Select(type => type.ToString()), .. screens.Keys];

    /// <summary>Opens the requested sample as soon as the game is ready. Returns whether the sample is completely visible.</summary>
    /// <remarks>Must be called in each frame.</remarks>
    public bool Follow()
    {
        if (settledAt == null && IsReached())
        {
            settledAt = App.Time + (options.AtLoading ? SecondsOfLoading
                : options.Show is "pier" or "chest" or "no-chest" || options.Show?.StartsWith("story") == true ? SecondsToSail
                : slowSamples.Contains(options.Show) ? SecondsToWalkIn : SecondsToSettle);
            if (options.Show != null)
                // Popups that open at the start of a session would cover the sample.
                PopupManager.instance?.RemoveAll();
            Open(options.Show ?? "");
        }
        if ((options.Show ?? options.Screenshot) != null)
            // The mentor's question at the start of a session would cover the game.
            PopupManager.instance?.RemoveWithAnimation(mentorConfirm);
        if (settledAt != null && !IsReached())
            // The game is loading another city, so the waiting time starts again.
            settledAt = App.Time + SecondsToSettle;
        return App.Time >= settledAt && CameraStands;
    }

    /// <summary>Opens the popup or screen with the given name, which must be one of the <see cref="Names"/>.</summary>
    public static void Open(string name)
    {
        if (screens.TryGetValue(name, out var open))
            open();
        else if (Enum.TryParse<PopupManager.PopupType>(name, out var type))
            PopupManager.instance!.Add(type, popups[type]);
    }

    bool IsReached() => options.AtLoading ? StayLoading() : IsPlaying;

    /// <summary>Keeps the game in the state in which it waits for the player's data, so that the loading page remains visible.</summary>
    static bool StayLoading()
    {
        if (AppController.instance is not { } controller)
            return false;
        controller.CancelDelays();
        controller.ChangeState(AppController.LoadingStates.requestPlayerLoadData);
        return true;
    }

    static Dictionary<string, object> Answers(string title, string message, params List<string> buttons) =>
        new() { ["title"] = title, ["message"] = message, ["buttons"] = buttons };
}
