using Pellorin.Scripting.Authoring;
using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Ui.Navigator;

namespace Pellorin.Ui;

/// <summary>Opens and closes screens in a running game, as a player does.</summary>
public class ScreenNavigationTests : SessionTest
{
    /// <summary>Screen types that exist only in these tests.</summary>
    const ScreenType sheetKind = (ScreenType)101, pageKind = (ScreenType)102;

    readonly List<string> story = [];

    static Navigator Navigator => Navigator.instance!;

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

    string[] TakeStory()
    {
        var told = story.ToArray();
        story.Clear();
        return told;
    }

    [Fact]
    public void A_building_screen_switches_between_buildings_until_another_screen_replaces_it()
    {
        StartPlaying();
        var (one, two, site) = (Put(1, 60), Put(2, 66), Put(3, 72));
        site.BeginConstruction();
        var waited = false;

        one.Select(false);
        ScreenController.instance!.CallWhenScreenIsFree(() => waited = true);
        Assert.Equal(["push 101", "open house 1"], TakeStory());
        Pass(0.6);
        Assert.Equal(["there"], TakeStory());
        var sheet = (Sheet)Navigator.Peek()!;
        Assert.Equal((true, true, 0f), (sheet.opened, sheet.transitionCompleted, sheet.Transform.LocalPosition.Y));

        // The arrow button selects the next house, and skips the one that is under construction.
        sheet.nextButton!.Click();
        Assert.Equal(["gone", "push 101", "house 2"], TakeStory());
        Assert.Equal((false, true), (one.selected, two.selected));
        Assert.Same(sheet, Navigator.Peek());
        sheet.nextButton.Click();
        Assert.True(one.selected);
        TakeStory();

        // After the size of the window has changed, all screens are created again, but not while an open screen switches to another house.
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (2560, 1600);
        two.Select(false);
        Assert.Equal(["push 101", "house 2"], TakeStory());
        two.DeSelect();
        two.Select(false);
        Assert.Equal(["closing", "pop 101", "gone", "push 101", "open house 2"], TakeStory());
        Pass(0.6);
        TakeStory();
        Assert.True(sheet.IsDestroyed);

        Navigator.Push(pageKind);
        Assert.Equal(["push 102", "closing", "pop 101", "closing", "open page"], TakeStory());
        Assert.Equal((1, pageKind), (Navigator.OpenScreensCount, Navigator.GetLastScreenType()));
        Pass(0.6);
        Assert.Equal(["gone", "there"], TakeStory());

        App.Input.KeysDown.Add(Key.Back);
        Pass(0.02);
        Assert.Equal(["closing", "pop 102"], TakeStory());
        Assert.False(waited);
        Pass(1);
        Assert.Equal(["gone"], TakeStory());
        Assert.True(waited);
    }

    /// <summary>Otherwise handlers that are added at the opening and removed after the closing would run twice.</summary>
    [Fact]
    public void A_screen_that_is_reopened_while_closing_finishes_closing_first()
    {
        StartPlaying();
        Navigator.Push(pageKind);
        Pass(0.6);
        Navigator.Pop(quick: false);
        Pass(0.2);
        TakeStory();
        Navigator.Push(pageKind);
        Assert.Equal(["push 102", "gone", "open page"], TakeStory());
        Pass(1);
        Assert.Equal(["there"], TakeStory());
        Assert.Equal((true, 0f), (Navigator.Peek()!.SceneObject.ActiveInHierarchy, Navigator.Peek()!.Transform.LocalPosition.Y));
        // A click beside the page closes the page, and must not reach the city.
        Assert.Equal("Overlay", App.Ui.ObjectAt(new Vector2(5, 5))?.Name);
    }

    /// <summary>Otherwise the screen would cover the city permanently.</summary>
    [Fact]
    public void A_screen_that_fails_to_open_is_closed()
    {
        StartPlaying();
        ((Sheet)Navigator.GetScreen(pageKind)!).FailsToOpen = true;
        Assert.Throws<InvalidOperationException>(() => Navigator.Push(pageKind));
        Pass(0.1);
        Assert.Equal((0, false), (Navigator.OpenScreensCount, Navigator.GetScreen(pageKind)!.SceneObject.Active));
    }

    /// <summary>The first postponed action fails, which must not prevent the second one.</summary>
    [Fact]
    public void Postponed_actions_run_when_the_player_has_finished_moving_buildings()
    {
        StartPlaying();
        var (controller, isDone) = (ScreenController.instance!, false);
        Building.EDIT_MODE = true;
        controller.CallWhenScreenIsFree(() => throw new InvalidOperationException());
        controller.CallWhenScreenIsFree(() => isDone = true);
        Pass(2);
        Building.EDIT_MODE = false;
        Assert.Throws<InvalidOperationException>(controller.CallProperActionIfExist);
        Assert.False(isDone);
        Pass(1.1);
        Assert.True(isDone);
    }

    /// <summary>The game is in Persian, so the button for the next building is at the left edge of the screen.</summary>
    [Fact]
    public void Screens_and_popups_are_mirrored_in_a_right_to_left_language()
    {
        StartPlaying();
        Put(1, 60).Select(false);
        Put(2, 66).Select(false);
        Pass(0.6);
        var next = ((Sheet)Navigator.Peek()!).nextButton!;
        Assert.InRange(next.Box.WorldRectangle.Middle.X, 0, 640);
        Assert.Equal(-1, next.SceneObject.Find("Picture")!.Transform.LocalScale.X); // The arrow points to the left.
        Assert.True(PopupManager.instance!.Add(PopupManager.PopupType.info, "coop").SceneObject.Box.IsRightToLeft);
    }

    [Fact]
    public void Opening_a_screen_type_without_a_template_changes_nothing()
    {
        StartPlaying();
        Navigator.Push(pageKind);
        Pass(0.6);
        TakeStory();
        Assert.Null(Navigator.Push(ScreenType.none));
        Assert.Empty(TakeStory());
        Assert.Equal(pageKind, Navigator.GetLastScreenType());
    }

    /// <summary>A screen that never takes back its request would make the game send too often for the rest of the session.</summary>
    [Fact]
    public void Batches_are_sent_more_often_only_while_the_screen_is_open()
    {
        StartPlaying();
        var network = NetworkManager.instance!;
        Navigator.Push(pageKind)!.Open(null); // The screen opens a second time without closing first.
        Assert.True(network.agileFlushingEnabled);
        Navigator.Pop(quick: false);
        Pass(1);
        Assert.False(network.agileFlushingEnabled);

        var screen = Navigator.Push(pageKind)!;
        Assert.True(network.agileFlushingEnabled);
        screen.SceneObject.Destroy();
        Pass(0.1);
        Assert.False(network.agileFlushingEnabled);
    }

    /// <summary>A screen that records its own events.</summary>
    sealed class Sheet : LinkedMapElementScreen
    {
        public required List<string> Story { get; init; }
        public bool FailsToOpen { get; set; }

        public override void Open(ScreenArgs? args)
        {
            base.Open(args);
            if (FailsToOpen)
                throw new InvalidOperationException();
            SendActionsMoreOften();
            Story[^1] = "open " + Story[^1];
        }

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

    /// <summary>A house that opens its screen when the player selects it.</summary>
    sealed class House : Building
    {
        public void BeginConstruction() => state = State.underConstruction;

        public override bool Select(bool holdSelect)
        {
            var isSelected = base.Select(holdSelect);
            if (isSelected)
                _navigator.Push(sheetKind, new(this, null));
            return isSelected;
        }
    }
}
