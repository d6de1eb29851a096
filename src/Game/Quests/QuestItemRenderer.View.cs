/*
 * Builds the scene objects of a quest row and keeps references to the changeable ones, so that
 * displaying another quest only switches parts on or off and fills in texts and pictures.
 * QuestScreen passes Build to its recycling list as the factory for rows. When a quest's data has
 * arrived, Show calls Reset and then turns on the parts that fit the quest's state and type. A new
 * part that Show activates only for some quests must therefore also be hidden in Reset, or it
 * stays visible from the quest displayed before.
 */
namespace Pellorin.Quests;

// This part creates the view of the row.
public sealed partial class QuestItemRenderer
{
    /// <summary>The height of a row in the list of quests, in design units.</summary>
    /// <remarks>With this height, a chapter of quests and the tournament fit into the window.</remarks>
    const float Height = 100;

    static readonly Color readyColor = Color.Parse("#c4efae"), timedColor = Color.Parse("#ffe2a6");

    /// <summary>
    /// Reset does not clear progressText, lockedDescription or the reward texts, because they lie
    /// inside objects that it hides as a whole.
    /// </summary>
    readonly TextLocalization description = new(), progressText = new(), rewardDefaultText = new("quest_without_reward"),
        rewardCount = new(),
        remainingTimeText = new(), remainingTimeDescription = new(), lockedDescription = new();
    readonly Picture hintIcon = new() { PreservesAspect = true }, rewardIcon = new() { PreservesAspect = true }, rewardPlate = new();
    readonly CustomSlider progress = new();
    readonly Button rewardButton = new(), unlockButton = new(), helpButton = new();
    /// <summary>
    /// Build assigns these while it assembles the tree. A row created without Build would fail in
    /// Reset, which accesses them without a null check.
    /// </summary>
    SceneObject greenImageOverlay = null!, timedQuestImageOverlay = null!, hintPanel = null!, helpPanel = null!, progressObject = null!,
        rewardPanel = null!, rewardButtonObject = null!, unlockButtonObject = null!, lockedIcon = null!, lockedTexts = null!;
    readonly LevelupBuildingItemRenderer buildingItemRenderer = new();

    public static SceneObject Build()
    {
        // The progress text must be attached before the label is set to null, because it is placed
        // in the label's own scene object.
        var row = new QuestItemRenderer();
        var building = LevelupBuildingItemRenderer.Build(row.buildingItemRenderer);
        row.progressObject = Kit.Bar(row.progress, 330);
        row.progress.label!.SceneObject.Add(row.progressText);
        row.progress.label = null; // The JavaScript program provides the text, so the progress bar must not write its own.
        return new("Quest", Box.Top(Height))
        {
            row,
            row.look,
            Kit.Picture("card"),
            (row.greenImageOverlay = Light(readyColor)),
            (row.timedQuestImageOverlay = Light(timedColor)),
            new SceneObject("Parts", Box.Fill())
            {
                new Row { Padding = new(18, 8, 18, 12), Spacing = 16, Align = Anchor.Left },
                new SceneObject("Hint", new Box(80, 80))
                {
                    (row.lockedIcon = new("Locked", Box.Fill(8)) { new Picture(Kit.Sprite("cup")) { PreservesAspect = true } }),
                    (row.hintPanel = new("HintPanel", Box.Fill()) { new SceneObject("Icon", Box.Fill(8)) { row.hintIcon }, building }),
                },
                new SceneObject("Texts", Box.Fill())
                {
                    new Column { Spacing = 4, Align = Anchor.Left },
                    (row.lockedTexts = Kit.Texts(new("unlock_quest_popup_title"), row.lockedDescription)),
                    Kit.Line(row.description, 24, 34),
                    row.progressObject,
                },
                new SceneObject("Time", new Box { MaxWidth = 110 })
                {
                    // At most one of the two countdowns is visible: remainingTimeText runs to the
                    // deadline of a quest in progress, remainingTimeDescription to the unlock time
                    // of a locked one.
                    new Column { Align = Anchor.Center },
                    (row.helpPanel = new("Help", new Box(46, 46)) { Kit.Picture("info"), row.helpButton }),
                    Kit.Line(row.remainingTimeText, 18, 30, anchor: Anchor.Center),
                    Kit.Line(row.remainingTimeDescription, 20, 60, anchor: Anchor.Center),
                },
                new SceneObject("Actions", new Box(200, 76))
                {
                    (row.rewardButtonObject = new("Reward", Box.Fill())
                    {
                        row.rewardPlate,
                        row.rewardButton,
                        (row.rewardPanel = new("RewardPanel", Box.Fill(new(18, 4, 18, 14)))
                        {
                            // This panel and the default text below fill the same area, so
                            // SetRewardButtonData activates just one of them, depending on whether
                            // there are rewards.
                            new Row { Spacing = 8, Align = Anchor.Center },
                            new SceneObject("Icon", new Box(48, 48)) { row.rewardIcon },
                            new SceneObject("Count", new Box(null, 44)) { Kit.Caption(27), row.rewardCount },
                        }),
                        new SceneObject("Default", Box.Fill(new(18, 4, 18, 14))) { Kit.Caption(24), row.rewardDefaultText },
                    }),
                    (row.unlockButtonObject = Kit.Button("orange", new("quest_unlock_button"), row.unlockButton, 200)),
                },
            },
        };
    }

    static SceneObject Light(Color color) => new("Light", Box.Fill()) { new Picture(Kit.Sprite("card")) { Color = color } };

    /// <summary>Clears the row, so that it shows only an empty card.</summary>
    /// <remarks>An expired quest is displayed this way.</remarks>
    void Reset()
    {
        (hint, stateTime) = (null, Countdown.none);
        // SetRemainingTimeData subscribes again after each Reset. Without this removal, every
        // refresh of a timed quest would add another call per second.
        TimeManager.instance?.SecondPulse -= TimeManager_ChangeHandler;
        buildingItemRenderer.SceneObject.Active = false;
        progress.value = 0;
        // The hint icon is hidden in addition to its panel, because the next hint may show a
        // building in the same panel.
        foreach (var part in (SceneObject[])[hintIcon.SceneObject, hintPanel, greenImageOverlay, timedQuestImageOverlay, helpPanel,
            progressObject, rewardButtonObject, unlockButtonObject, lockedIcon, lockedTexts])
            part.Active = false;
        foreach (var text in (TextLocalization[])[description, remainingTimeText, remainingTimeDescription])
            ShowText(text, "");
    }

    /// <summary>Displays a text from the JavaScript program, which can return a text or its key. Hides an empty text.</summary>
    internal static void ShowText(TextLocalization text, string shown)
    {
        // A known key is passed with true and gets localized; any other string is displayed as it
        // is.
        text.SetText(_localization.HasValueForKey(shown), shown);
        text.SceneObject.Active = shown != "";
    }

    /// <summary>
    /// Displays a countdown, with the formatted time inserted into the localized text. The caller
    /// decides on visibility: 90.7 seconds before the unlock time it passes true and 90, and once
    /// the time is reached it passes false, so that a negative number is never seen.
    /// </summary>
    static void ShowText(TextLocalization text, bool isShown, string key, long seconds)
    {
        text.SceneObject.Active = isShown;
        text.SetText(true, key, Toolbox.ConvertToTimeFormat(seconds));
    }
}
