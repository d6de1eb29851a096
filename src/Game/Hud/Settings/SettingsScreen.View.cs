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
        var waiting = new SceneObject("Waiting", new Box(44, 44), active: false) { Kit.Picture("waiting") };
        var bugReport = Kit.Button("orange", new("settings_bug_report"), BugReportButton, 206);
        (BugReportButtonInsideTextObj, BugReportButtonWaitingImageObj) = (bugReport.Find("Text")!, waiting);
        bugReport.Add(waiting);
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
