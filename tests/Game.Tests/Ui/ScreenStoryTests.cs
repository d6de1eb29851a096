/*
 * Runs a session with two screen types that only these tests register, and checks the exact order
 * of events while screens open, switch, close and are destroyed. The screens and the handlers of
 * the navigator write into one shared list. Tell returns that list and empties it, so an assertion
 * covers just the events since the previous call. StartPlaying has to run first, because the tests
 * reach the navigator and the other controllers through static instances of the running session.
 * Pass lets game time go by, which transitions and postponed actions need.
 */
using Pellorin.Scripting.Authoring;
using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Ui.Navigator;

namespace Pellorin.Ui;

/// <summary>A player walks through the screens of a running game.</summary>
public class ScreenStoryTests : SessionTest
{
    /// <summary>Kinds that the game does not have.</summary>
    const ScreenType sheetKind = (ScreenType)101, pageKind = (ScreenType)102;

    readonly List<string> story = [];

    static Navigator Navigator => Navigator.instance!;

    /// <summary>
    /// The number 101 has no name in the enum, so the template key becomes "101_Screen" and the
    /// story says "push 101". The handlers are added after loading, which keeps earlier pushes out
    /// of the story.
    /// </summary>
    void StartPlaying()
    {
        Rules.Instance("house").Set("tileX", 3).Set("tileY", 3).Set("constructionTime", 100);
        StartGame();
        Templates.Add(sheetKind + "_Screen", () => ScreenFrame.Sheet(new Sheet { Story = story }));
        Templates.Add(pageKind + "_Screen", () => ScreenFrame.Page(new Sheet { Story = story }, new("settings")));
        PassUntil(() => Controller.loadingState == loaderKilled);
        Navigator.OnPush += (_, args) => story.Add($"push {args.type}");
        Navigator.OnPop += (_, args) => story.Add($"pop {args.type}");
    }

    static House Put(int id, int x)
    {
        var house = new House();
        SceneManager.instance!.SceneObject.Add(new SceneObject("") { house });
        house.Init(new(id, (int)MapElement.Type.house, 0, x, 50) { Level = 1 });
        SceneManager.instance.AddBuilding(house);
        return house;
    }

    /// <summary>
    /// The list must be emptied and not replaced, because the templates and the screens hold the
    /// same list.
    /// </summary>
    string[] Tell()
    {
        var told = story.ToArray();
        story.Clear();
        return told;
    }

    [Fact]
    public void ASheetGoesFromHouseToHouseUntilAnotherScreenTakesItsPlace()
    {
        StartPlaying();
        var (one, two, site) = (Put(1, 60), Put(2, 66), Put(3, 72));
        site.BeginConstruction();
        var waited = false;

        one.Select(false);
        // This action stays postponed until the last screen is gone. Replacing the sheet by the
        // page must not release it.
        ScreenController.instance!.CallWhenScreenIsFree(() => waited = true);
        Assert.Equal(["push 101", "open house 1"], Tell());
        Pass(0.6);
        Assert.Equal(["there"], Tell());
        var sheet = (Sheet)Navigator.Peek()!;
        Assert.Equal((true, true, 0f), (sheet.opened, sheet.transitionCompleted, sheet.Transform.LocalPosition.Y));

        // the arrow leads to the next house, past the one that is still being built
        sheet.nextButton!.Click();
        // The entry is "house 2" without "open", because the same screen object takes the next
        // house and Open does not run again.
        Assert.Equal(["gone", "push 101", "house 2"], Tell());
        Assert.Equal((false, true), (one.selected, two.selected));
        Assert.Same(sheet, Navigator.Peek());
        // From house 2 the arrow leads back to house 1, because house 3 is under construction.
        sheet.nextButton.Click();
        Assert.True(one.selected);
        Tell();

        // in another window all screens are made anew, but not while one goes from house to house
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (2560, 1600);
        two.Select(false);
        Assert.Equal(["push 101", "house 2"], Tell());
        // Deselecting starts the closing. No time passes before the next selection, so "gone"
        // shows that the closing is finished at once, and a new screen object opens.
        two.DeSelect();
        two.Select(false);
        Assert.Equal(["closing", "pop 101", "gone", "push 101", "open house 2"], Tell());
        Pass(0.6);
        Tell();
        Assert.True(sheet.IsDestroyed);

        Navigator.Push(pageKind);
        // The push is reported before the sheet is popped, and "gone" follows only after time has
        // passed, so the page opens while the sheet is still leaving.
        Assert.Equal(["push 102", "closing", "pop 101", "closing", "open page"], Tell());
        Assert.Equal((1, pageKind), (Navigator.OpenScreensCount, Navigator.GetLastScreenType()));
        Pass(0.6);
        Assert.Equal(["gone", "there"], Tell());

        App.Input.KeysDown.Add(Key.Back);
        Pass(0.02);
        Assert.Equal(["closing", "pop 102"], Tell());
        Assert.False(waited);
        Pass(1);
        Assert.Equal(["gone"], Tell());
        Assert.True(waited);
    }

    /// <summary>Whoever subscribes when it opens and unsubscribes when it is gone never hears anything twice.</summary>
    [Fact]
    public void AScreenOpenedAgainWhileItLeavesIsGoneFirst()
    {
        StartPlaying();
        Navigator.Push(pageKind);
        Pass(0.6);
        Navigator.Pop(quick: false);
        // This is shorter than the closing transition: "gone" is still missing here and comes only
        // with the next push.
        Pass(0.2);
        Tell();
        Navigator.Push(pageKind);
        Assert.Equal(["push 102", "gone", "open page"], Tell());
        Pass(1);
        Assert.Equal(["there"], Tell());
        Assert.Equal((true, 0f), (Navigator.Peek()!.SceneObject.ActiveInHierarchy, Navigator.Peek()!.Transform.LocalPosition.Y));
    }

    /// <summary>Whoever closes something is on his way to something else.</summary>
    [Fact]
    public void AnOfferDoesNotComeWhenAPageHasJustClosed()
    {
        StartPlaying();
        var isOffered = false;
        ScreenController.instance!.CallWhenQuiet(() => isOffered = true);
        // Neither these 10 seconds nor the 10 with the page open are enough. The wait counts from
        // the closing: 9 seconds later there is no offer, after 11 there is.
        Pass(10);
        Navigator.Push(pageKind);
        Pass(10);
        Navigator.Pop(quick: false);
        Pass(9);
        Assert.False(isOffered);
        Pass(2);
        Assert.True(isOffered);
    }

    [Fact]
    public void AKindThatNobodyHasBuiltChangesNothing()
    {
        StartPlaying();
        Navigator.Push(pageKind);
        Pass(0.6);
        Tell();
        Assert.Null(Navigator.Push(ScreenType.none));
        Assert.Empty(Tell());
        Assert.Equal(pageKind, Navigator.GetLastScreenType());
    }

    /// <summary>A screen that kept its token would make the game send faster for the rest of the session.</summary>
    [Fact]
    public void BatchesGoOutMoreOftenOnlyWhileAScreenIsThere()
    {
        StartPlaying();
        var network = NetworkManager.instance!;
        // Two openings ask for frequent sending twice, but the single closing below must end it.
        Navigator.Push(pageKind)!.Open(null); // a second time
        Assert.True(network.agileFlushingEnabled);
        Navigator.Pop(quick: false);
        Pass(1);
        Assert.False(network.agileFlushingEnabled);

        var screen = Navigator.Push(pageKind)!;
        Assert.True(network.agileFlushingEnabled);
        // Without a pop, the request has to end with the object itself.
        screen.SceneObject.Destroy();
        Pass(0.1);
        Assert.False(network.agileFlushingEnabled);
    }

    /// <summary>Writes down what happens to it.</summary>
    sealed class Sheet : LinkedMapElementScreen
    {
        public required List<string> Story { get; init; }

        public override void Open(ScreenArgs? args)
        {
            base.Open(args);
            SendOften();
            // The base method has just added an entry through RefershElements, such as "house 1",
            // which becomes "open house 1" here. Without that entry the last index would belong to
            // another event or not exist.
            Story[^1] = "open " + Story[^1];
        }

        /// <summary>
        /// A page is pushed without arguments and so has no owner.
        /// </summary>
        public override void RefershElements() => Story.Add(owner == null ? "page" : $"{owner.typeString} {owner.id}");

        public override void OnPushTransitionCompleted()
        {
            base.OnPushTransitionCompleted();
            Story.Add("there");
        }

        public override void StartClosing()
        {
            base.StartClosing();
            Story.Add("closing");
        }

        public override void Closed()
        {
            base.Closed();
            Story.Add("gone");
        }
    }

    /// <summary>Opens its screen when it is tapped.</summary>
    sealed class House : Building
    {
        /// <summary>
        /// Setting the state is enough to make the arrow skip this house.
        /// </summary>
        public void BeginConstruction() => state = State.underConstruction;

        public override bool Select(bool holdSelect)
        {
            var isSelected = base.Select(holdSelect);
            // A refused selection must not open a screen.
            if (isSelected)
                _navigator.Push(sheetKind, new(this, null));
            return isSelected;
        }
    }
}
