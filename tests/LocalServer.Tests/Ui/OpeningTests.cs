/*
 * Checks that lists keep their proper position when they are reopened, dragged or shown in a
 * window of another size. Try opens a popup or page three times through Look, which describes its
 * lists before it scrolls and closes them, and collects differences in faults. The other two tests
 * drag a list with a series of touch points and then check where it stands. Pass gives the
 * interface time to settle between the steps.
 */
using static Pellorin.Ui.Navigator;
using static Pellorin.Ui.PopupManager;

namespace Pellorin.LocalServer;

/// <summary>Whatever has a list, opened again.</summary>
public sealed class OpeningTests : LifeTest
{
    static readonly (ScreenType Page, int Tab)[] pages =
    [
        (ScreenType.menu, 0), (ScreenType.menu, 5), (ScreenType.storage, 0), (ScreenType.inbox, 0), (ScreenType.quest, 0), (ScreenType.settings, 0),
        (ScreenType.purchase, 0), (ScreenType.allrankings, 0), (ScreenType.tribe, 1), (ScreenType.tribe, 2),
    ];

    /// <summary>
    /// Collected rather than asserted at once, so that one run reports every list that differs.
    /// </summary>
    readonly List<string> faults = [];

    [Fact]
    public void ListsOpenAsTheyDidTheFirstTimeHoweverTheyWereLeft()
    {
        foreach (var data in AchievementLoader.instance!.achievementsDataList.Values)
            data.progress = 0; // none waits further down
        foreach (var popup in new[] { PopupType.achievement, PopupType.donateRequest, PopupType.likersList })
            Try(popup.ToString(), () => PopupManager.instance!.Add(popup).SceneObject);
        foreach (var (page, tab) in pages)
            Try($"{page} {tab}", () => Navigator.instance!.Push(page, new(null, new() { ["selectedTab"] = tab }))!.SceneObject);
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>In a window with more room than they need.</summary>
    [Theory, InlineData(-1), InlineData(1)]
    public void AFewQuestsCanBePulledFarBeyondTheirEnd(int way)
    {
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (1300, 900);
        var list = Navigator.instance!.Push(ScreenType.quest)!.SceneObject.GetInChildren<ScrollView>()!;
        Pass(2);
        var (middle, before) = (list.SceneObject.Box.WorldRectangle.Middle, Describe(list));
        // The steps run from -10 to 10, so the finger moves through the middle from 260 on one
        // side to 260 on the other; the sign of way sets the direction.
        Touch([.. Enumerable.Range(-10, 21).Select(step => middle + new Vector2(0, way * step * 26))]);
        Pass(2);
        Assert.Equal(before, Describe(list));
    }

    /// <summary>The window changes its shape while the list stands at its end, and a line has another number of cells.</summary>
    [Fact]
    public void TheWarehouseCanBePulledBackToItsStartInAnotherWindow()
    {
        // One piece each of up to 80 kinds fills the warehouse with enough cells to scroll.
        foreach (var kind in Enum.GetValues<Resource.Type>().Where(kind => (int)kind > 400).Take(80))
            Player.AddResource(new Requirement(kind.ToString(), 1), Player.ResourceUpdateEvent.OrderFulfilled, "");
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (1280, 1024);
        var list = Navigator.instance!.Push(ScreenType.storage)!.SceneObject.GetInChildren<RecyclerVerticalScroll>()!;
        Pass(2);
        // The list has to stand at its end before the window gets narrower, since the position
        // must then be carried over to lines with another number of cells.
        Pull(-1);
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (800, 1000);
        Pass(1);
        Pull(1);
        Assert.Equal(0, list.itemTypeStart);

        void Pull(int way)
        {
            for (var i = 0; i < 12; i++)
            {
                // Read anew for each drag, because the list's rectangle can change with the
                // window.
                var middle = list.SceneObject.Box.WorldRectangle.Middle;
                Touch([.. Enumerable.Range(-10, 21).Select(step => middle + new Vector2(0, -way * step * 20))]);
                Pass(1);
            }
        }
    }

    void Try(string name, Func<SceneObject> open)
    {
        // Only the second opening scrolls, so the third shows whether that left a trace. ToList
        // runs the three openings once and in order; without it, Distinct and Join would each open
        // everything again.
        var openings = new[] { false, true, false }.Select(Look).ToList();
        if (openings.Distinct().Count() > 1)
            faults.Add($"{name}: {string.Join(", then ", openings)}");

        string Look(bool scrolls)
        {
            var view = open();
            Pass(2);
            var lists = view.GetAllInChildren<ScrollView>().ToList();
            // Described before scrolling, so the text tells how the list opened and not how it was
            // left.
            var seen = string.Join(" and ", lists.Select(Describe));
            if (scrolls)
                lists.ForEach(list => list.NormalizedPosition = new(0.5f));
            Pass(0.5);
            // Both are called, as open may have added a popup or pushed a page.
            PopupManager.instance!.RemoveLast();
            Navigator.instance!.Pop(quick: false);
            Pass(1);
            return seen;
        }
    }

    /// <summary>Where it begins, to the pixel, and whether a bar tells that it goes on.</summary>
    static string Describe(ScrollView list) =>
        $"{list.Content!.Box.WorldRectangle.Top:0.0}{(list.SceneObject.GetInChildren<Scrollbar>()?.SceneObject.Find("Handle")!.Active == true ? " with a bar" : "")}";
}
