namespace Pellorin.Hud;

public sealed partial class SettingsScreen
{
    public static SceneObject Build()
    {
        var screen = new SettingsScreen();
        var view = ScreenFrame.Page(screen, new("settings_title"), ScreenFrame.Tabbed(screen.tabsList,
            [.. screen.screens = [screen.BuildContactUs(), SettingsModalSettingTab.Build()]]));
        // The hidden button is on the page's title, where players hardly ever click by accident.
        view.Find("Page/Ribbon")!.Add(new SceneObject("HiddenMenu", Box.Fill())
        {
            new Button(screen.HiddenMenuButtonClicked) { PressedScale = 1, AllowsQuickClicks = true },
        });
        return view;
    }

    SceneObject BuildContactUs()
    {
        var bugReport = new SceneObject("Button", new Box(206, 76))
        {
            Kit.Picture("button-orange"),
            BugReportButton,
            new Row { Padding = new(12, 4, 12, 14), Spacing = 6, Align = Anchor.Center },
            (BugReportButtonIconObj = Kit.Icon("bug", 38)),
            (BugReportButtonInsideTextObj = new("Text", new Box(null, 44) { MaxWidth = 136 })
            {
                Kit.Caption(27), new TextLocalization("settings_bug_report"),
            }),
            (BugReportButtonWaitingImageObj = new("Waiting", new Box(44, 44), active: false) { Kit.Picture("waiting") }),
        };
        BugReportButton.Clicked += () => BugReport().LogFailure(this);

        return Kit.Settings(
            Kit.Setting(new("settings_bug_report_title"), new("settings_bug_report_text"), bugReport),
            Kit.Setting(new("settings_feedback_title"), new("settings_feedback_text"), FeedbackButtonScript.Build()),
            Link("settings_rate", "green", OnRateClicked),
            Link("settings_website", "blue", () => NavigateToConfigURLsWithLanguagePart("website")),
            Link("settings_telegram", "blue", () => OnSpecificItemClicked("telegram")),
            Link("settings_instagram", "blue", () => OnSpecificItemClicked("instagram")),
            Link("settings_terms", "blue", () => OnSpecificItemClicked("terms")),
            Link("settings_credits", "blue", () => NavigateToConfigURLs("credits")));
    }

    /// <summary>Creates a row of the settings screen with a title and a button, for example to open the game's website.</summary>
    /// <param name="key">The text key of the button. The text key of the row's title has the ending "_title".</param>
    static SceneObject Link(string key, string color, Action open) =>
        Kit.Setting(new(key + "_title"), null, Kit.Button(color, new(key), new(open), 206));
}
