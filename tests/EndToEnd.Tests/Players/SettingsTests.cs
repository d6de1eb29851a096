/*
 * Plays the settings page of a running game and checks its effects on the player's account, on the
 * links that the device is asked to open and on the popups. The tests bring up the page, press its
 * buttons by name or by position, and let game time run with Pass or PassUntil before they look at
 * the result. Connect works only while the page is open. Several tests restart or reload the game,
 * after which the page has to be opened again.
 */
namespace Pellorin.EndToEnd;

public sealed class SettingsTests : GameplayTest
{
    /// <summary>
    /// Goes to the page through the navigator instead of a button, and lets a second pass before
    /// the caller looks for anything on it.
    /// </summary>
    SettingsScreen Open()
    {
        var screen = (SettingsScreen)Navigator.instance!.Push(Navigator.ScreenType.settings)!;
        Pass(1);
        return screen;
    }

    [Fact]
    public void Settings_survive_a_restart_and_opening_their_page_changes_nothing()
    {
        // A copy is needed, because the same object would equal itself even if the page had
        // changed it.
        var before = new Dictionary<string, string>(Account.SettingsData.SettingsData);
        Click("settings");
        var screen = Screen<SettingsScreen>();
        Assert.Equal(before, Account.SettingsData.SettingsData);

        var music = screen.SceneObject.GetAllInChildren<ToggleButton>().First();
        music.isOn = false;
        Pass(1);
        StartServer();
        StartGame();
        // Off is kept as the text "2" in the account but as 0 in the sound manager, so both are
        // compared.
        Assert.Equal(("2", 0), (Account.SettingsData.SettingsData["sound.MusicStatus"], SoundManager.instance!.backgroundMusicEnabled));
        // The page shows that the music is off and the sounds are on.
        Assert.Equal([false, true], Open().SceneObject.GetAllInChildren<ToggleButton>().Select(option => option.isOn));
    }

    /// <summary>
    /// The page for bug reports opens with the key of the uploaded log. It must also open if the log service is not available.
    /// </summary>
    [Theory]
    [InlineData(true, "logKey=")]
    [InlineData(false, "logUploadStatus=UploadFailed&pid=1001&l=fa&")]
    public void A_bug_report_contains_the_key_of_the_log_if_its_upload_succeeds(bool isServiceThere, string expected)
    {
        var screen = Open();
        if (!isServiceThere)
            Server.Paths["v1/upload"] = _ => new(503);
        screen.SetTab(SettingsScreen.Tabs.contact_us);
        // The second round waits for a second link, which shows that the button still works after
        // the first report.
        for (var reports = 1; reports <= 2; reports++)
        {
            Pass(0.5);
            Click("settings_bug_report");
            PassUntil(() => Device.OpenedLinks.Count == reports);
        }
        // The question mark pins the expected text to the start of the query.
        Assert.Contains("?" + expected, Device.OpenedLinks[0]);
        Assert.EndsWith("&pid=1001&l=fa&", Device.OpenedLinks[0]);
    }

    [Fact]
    public void The_links_in_the_settings_open_the_pages_in_the_players_language()
    {
        Localization.instance!.locale = Localization.Locales.en_US;
        Open().SetTab(SettingsScreen.Tabs.contact_us);
        Pass(0.5);
        foreach (var link in (string[])["website", "telegram", "instagram", "terms", "credits"])
            Click("settings_" + link);
        // The links are compared in the order of the clicks. The website receives the language as
        // a parameter, while telegram, instagram and terms have separate English addresses.
        var config = AppController.instance!.appConfig;
        Assert.Equal([config.website + "?l=en&", config.telegram_en, config.instagram_en, config.terms_en, config.credits],
            Device.OpenedLinks);
    }

    [Fact]
    public void A_player_can_write_an_email_to_the_developers()
    {
        Open().SetTab(SettingsScreen.Tabs.contact_us);
        Pass(0.5);
        Click("settings_feedback");
        Pass(0.5);
        Click("yes_button");
        var email = Assert.Single(Device.OpenedLinks);
        Assert.StartsWith($"mailto:{AppController.instance!.appConfig.feedback_email_address}?", email);
        Assert.Contains(Player.id.ToString(), email); // The developers need the id to find the player's account.
    }

    [Fact]
    public void The_last_of_two_chosen_languages_applies_after_a_single_reload()
    {
        Open();
        Click("settings_language_name");
        Pass(0.5);
        var popup = Assert.IsType<SelectLanguagePopup>(Assert.Single(PopupManager.instance!.openPopups));
        ChooseLanguage("de_DE");
        ChooseLanguage("en_US");
        Assert.False(popup.IsDestroyed);
        ChooseLanguage("en_US", wait: 0); // A click on the chosen language closes the list before the game reloads.
        Assert.Empty(PopupManager.instance.openPopups);
        Assert.False(popup.IsDestroyed);
        // The destruction of the popup marks the end of the old session. Waiting for loaderKilled
        // alone could succeed at once, because the old session may still be in that state.
        PassUntil(() => popup.IsDestroyed);
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Assert.Equal("Settings", Localization.instance!.GetString("settings_title"));

        // Finds the entry by its localization key, which equals the language code. Single fails if
        // the popup has no such entry or more than one. With a wait of 0, the caller sees the
        // state right after the touch.
        void ChooseLanguage(string language, double wait = 0.5)
        {
            Touch(popup.SceneObject.GetAllInChildren<TextLocalization>().Single(text => text.localizationKey == language)
                .SceneObject.Box.WorldRectangle.Middle);
            Pass(wait);
        }
    }

    /// <summary>
    /// The page shows "Connected" only for an account that the server knows. A city that was linked before can be linked again.
    /// </summary>
    [Fact]
    public void A_platform_account_is_shown_as_connected_only_if_the_server_knows_it()
    {
        Open();
        IsOnline = false;
        Connect("Kian");
        Pass(60, 0.1);
        IsOnline = true;
        Reload();
        Open();
        // Connect needs the button of a disconnected account, which the page must still show after
        // Kian's attempt without a connection.
        Connect("Yara");
        Pass(1); // The buttons of the two cities are disabled at first.
        Click("account_choice_button");
        // The name is part of the condition because the city shown before the change may also be
        // in the state loaderKilled.
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled }
            && Player.playerName == "Yara");
        Pass(2);

        StartGame();
        Pass(10);
        Open();
        Click("settings_button_connected");
        Pass(1);
        PopupManager.instance!.RemoveAll();
        Pass(0.5);
        Connect("Yara");
        Click("settings_button_connected");
        Assert.Equal(2, Server.Accounts.Count);
    }

    void Connect(string person)
    {
        Click("settings_button_disconnected");
        Click("sample_platform_" + person);
        Pass(1);
    }

    /// <summary>The first tap only starts the series and does not count.</summary>
    [Fact]
    public void Many_taps_on_a_hidden_spot_open_the_diagnostics_menu()
    {
        var spot = Open().SceneObject.Find("Page/Ribbon/HiddenMenu")!.Box.WorldRectangle.Middle;
        // The popup must be absent before each tap, also before the last one, so it has to open on
        // tap 22: one tap that starts the series and 21 that count.
        for (var taps = 1; taps <= 22; taps++)
        {
            Assert.Empty(PopupManager.instance!.openPopups);
            Touch(spot);
        }
        var crashes = new List<string>();
        // Records the crash in a list, so that the test can observe ForceCrashAbort and continue.
        HiddenMenuPopup.Crash = crashes.Add;
        Assert.IsType<HiddenMenuPopup>(Assert.Single(PopupManager.instance!.openPopups));
        HiddenMenuPopup.ForceCrashAbort();
        Assert.Single(crashes);
    }
}
