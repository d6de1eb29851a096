using static Pellorin.Ui.Navigator;
using static Pellorin.Ui.PopupManager;

namespace Pellorin.EndToEnd;

/// <summary>Tests the scroll position of lists on pages and in popups.</summary>
public sealed class OpeningTests : GameplayTest
{
    static readonly (ScreenType Page, int Tab)[] pages =
    [
        (ScreenType.menu, 0), (ScreenType.menu, 5), (ScreenType.storage, 0), (ScreenType.inbox, 0), (ScreenType.quest, 0),
        (ScreenType.settings, 0),
        (ScreenType.purchase, 0), (ScreenType.allrankings, 0), (ScreenType.tribe, 1), (ScreenType.tribe, 2),
    ];

    static readonly (int, int)[] windows = [(1300, 900), (800, 1000), (3840, 2160), (320, 480), (1280, 1024)];

    readonly List<string> faults = [];

    [Fact]
    public void Lists_always_open_at_their_first_position_however_they_were_scrolled()
    {
        foreach (var data in AchievementLoader.instance!.achievementsDataList.Values)
            data.progress = 0; // Otherwise the list would scroll down to an achievement whose reward is ready.
        foreach (var popup in new[] { PopupType.achievement, PopupType.donateRequest, PopupType.likersList })
            Try(popup.ToString(), () => PopupManager.instance!.Add(popup).SceneObject);
        foreach (var (page, tab) in pages)
            Try($"{page} {tab}", () => Navigator.instance!.Push(page, new(null, new() { ["selectedTab"] = tab }))!.SceneObject);
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>
    /// The test drags each list far in both directions. Then it changes the shape of the window, and with it the number of items in a row
    /// of the warehouse.
    /// </summary>
    [Fact]
    public void Lists_come_to_rest_between_their_ends_in_windows_of_any_shape()
    {
        foreach (var kind in Enum.GetValues<Resource.Type>().Where(kind => (int)kind > 400).Take(80))
            Player.AddResource(new Requirement(kind.ToString(), 1), Player.ResourceUpdateEvent.OrderFulfilled, "");
        foreach (var (page, tab) in pages)
        {
            var view = Navigator.instance!.Push(page, new(null, new() { ["selectedTab"] = tab }))!.SceneObject;
            Pass(1, frame: 0.1);
            foreach (var list in view.GetAllInChildren<ScrollView>())
                for (var turn = 0; turn < 2 * windows.Length; turn++)
                {
                    var way = new Vector2(0, turn % 2 == 0 ? 1 : -1) * list.Box.Height * list.Box.Scale.Y;
                    var middle = list.Box.WorldRectangle.Middle;
                    Touch([.. Enumerable.Range(0, 10).Select(step => middle + way * (step / 6f - 0.4f))]);
                    WindowSize = windows[turn % windows.Length];
                    Pass(2, frame: 0.1);
                    if (!IsBetweenItsEnds(list))
                        faults.Add($"{page} {tab} in {WindowSize}: {list.Content!.Box.WorldRectangle} in {list.Box.WorldRectangle}");
                }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>Whether the list has no gap above its rows, and a gap below them only if all rows are visible.</summary>
    static bool IsBetweenItsEnds(ScrollView list)
    {
        const float Nothing = 5;
        var (view, rows) = (list.Box.WorldRectangle, list.Content!.Box.WorldRectangle);
        return rows.Top > view.Top - Nothing && (rows.Bottom < view.Bottom + Nothing || rows.Top < view.Top + Nothing);
    }

    void Try(string name, Func<SceneObject> open)
    {
        var openings = new[] { false, true, false }.Select(Look).ToList();
        if (openings.Distinct().Count() > 1)
            faults.Add($"{name}: {string.Join(", then ", openings)}");

        string Look(bool scrolls)
        {
            var view = open();
            Pass(2);
            var lists = view.GetAllInChildren<ScrollView>().ToList();
            var seen = string.Join(" and ", lists.Select(Describe));
            if (scrolls)
                lists.ForEach(list => list.NormalizedPosition = new(0.5f));
            Pass(0.5);
            PopupManager.instance!.RemoveLast();
            Navigator.instance!.Pop(quick: false);
            Pass(1);
            return seen;
        }
    }

    /// <summary>
    /// Returns the position of the list's first row, and whether a scroll bar shows that the list is longer than its view.
    /// </summary>
    static string Describe(ScrollView list) =>
        $"{list.Content!.Box.WorldRectangle.Top:0.0}{(list.SceneObject.GetInChildren<Scrollbar>()?.SceneObject.Find("Handle")!.Active == true ? " with a bar" : "")}";
}
