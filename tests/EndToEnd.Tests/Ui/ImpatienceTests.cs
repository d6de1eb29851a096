using System.Numerics;
using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>Nothing seems to happen at once, and so somebody presses again at the same place.</summary>
public sealed class ImpatienceTests : LifeTest
{
    [Theory]
    [InlineData("a name", 0.5)] // what it opens takes a moment to come
    [InlineData("a home", 0.5)]
    [InlineData("a home's upgrade", 0.5)]
    [InlineData("a brick", 0.3)]
    [InlineData("a sale", 0.45)] // the next one of its kind is only just chosen
    [InlineData("a crate", 0.3)]
    [InlineData("a heart", 0.3)]
    public void ASecondPressDoesNothingMore(string on, double after)
    {
        var (place, count) = Show(on);
        var before = count();
        Touch(place);
        Pass(after);
        Touch(place);
        Pass(1);
        Assert.Equal(before + 1, count());
    }

    /// <summary>He has not looked yet, however long he goes on.</summary>
    [Theory, InlineData("a brick"), InlineData("a crate")]
    public void WhoHammersOnGetsOne(string on)
    {
        var (place, count) = Show(on);
        var before = count();
        for (var i = 0; i < 8; i++)
        {
            Touch(place);
            Pass(0.15); // a quarter of a second from press to press
        }
        Assert.Equal(before + 1, count());
        Pass(0.3);
        Touch(place);
        Assert.Equal(before + 2, count());
    }

    /// <summary>There is nothing else to do there.</summary>
    [Theory, InlineData(PopupManager.PopupType.mentor), InlineData(PopupManager.PopupType.simpleMentor)]
    public void WhoHammersThroughATalkGoesOn(PopupManager.PopupType type)
    {
        var talk = PopupManager.instance!.Add(type, new Dictionary<string, object> { ["message"] = "zebra_dialog" });
        var isHeard = (talk as MentorPopup)?.ShowMessage("zebra_dialog");
        for (var i = 0; i < 12; i++)
        {
            Touch(new Vector2(60, 500));
            Pass(0.1);
        }
        Assert.True(isHeard?.IsCompleted ?? PopupManager.instance.openPopups.Count == 0);
    }

    /// <summary>Who has seen what his press did means the next one, too. And floors are laid as fast as one can.</summary>
    [Theory]
    [InlineData("a crate", 0.45)]
    [InlineData("a brick", 0.45)]
    [InlineData("a sale", 0.6)]
    [InlineData("a road", 0.1)]
    public void OneAfterAnotherEachPressCounts(string on, double after)
    {
        var (place, count) = Show(on);
        var before = count();
        for (var i = 0; i < 3; i++)
        {
            Touch(place);
            Pass(after);
        }
        Assert.Equal(before + 3, count());
    }

    /// <summary>It is chosen only then.</summary>
    [Fact]
    public void AfterALongFrameNothingIsSoldUnseen()
    {
        var (sell, count) = Show("a sale");
        var before = count();
        Touch(sell);
        Clock.PassFrame(0.6);
        Touch(sell);
        Assert.Equal(before + 1, count());
    }

    /// <summary>Of what is sold the next one is chosen by itself, but he means what he has tapped.</summary>
    [Fact]
    public void WhoTapsAnotherThingAfterASaleSellsThat()
    {
        var (sell, _) = Show("a sale");
        var sold = Assert.IsType<EditModeScreen>(Navigator.instance!.Peek()).building!.type;
        Touch(sell);
        Pass(0.2);
        var other = SceneManager.instance!.mapElements.OfType<Decorative>().First(thing =>
            thing.type != sold && OnScreen(thing.Transform.Position) is { X: > 200 and < 1080, Y: > 200 and < 600 } place && Touched.At(place) == thing);
        Touch(OnScreen(other.Transform.Position));
        Pass(0.5);
        Touch(sell);
        Assert.Null(other.Alive());
    }

    /// <summary>Nobody sells what stands beyond the edge of the window, or behind its buttons.</summary>
    /// <param name="x">Where it shows, in pixels from the middle of the window.</param>
    /// <param name="y">The same, upwards.</param>
    [Theory]
    [InlineData(900, 0)]
    [InlineData(0, -320)]
    public void WhatWouldBeSoldComesIntoViewFirst(int x, int y)
    {
        var (sell, count) = Show("a sale");
        var before = count();
        var sold = Screen<EditModeScreen>().building!.Transform.Position;
        CameraPan.instance!.MovetoImmediate(sold, new(x, y));
        Touch(sell);
        Pass(4); // the first glide of a session is slow
        Assert.Equal(before, count());
        Assert.True(OnScreen(sold) is { X: > 0 and < 1280, Y: > 120 and < 720 });
        Touch(sell);
        Assert.Equal(before + 1, count());
    }

    /// <summary>The mouse stays where the button was, and moves the city from there.</summary>
    [Theory]
    [InlineData("popup", 0.05)] // it is still on its way out
    [InlineData("popup", 0.4)]
    [InlineData("page", 0.05)]
    public void WhoDragsMeansWhatHeSees(string closed, double after)
    {
        if (closed == "page")
            Showcase.Open("settings");
        else
            PopupManager.instance!.AddNotice("", "city_saved_again_message", "ok_button");
        Pass(1);
        var place = closed == "page" ? new(640, 360)
            : App.Scenes.FindAll<TextLocalization>().Last(text => text.localizationKey == "ok_button").SceneObject.Box.WorldRectangle.Middle;
        var home = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0].Transform.Position;
        if (closed == "page")
            Navigator.instance!.OverlayClicked(); // as by "Escape"
        else
            Touch(place);
        Pass(after);
        var before = OnScreen(home);
        Touch([.. Enumerable.Range(0, 21).Select(step => place + new Vector2(10 * step, 0))]);
        Assert.True(Vector2.Distance(before, OnScreen(home)) > 50);
    }

    /// <summary>The card of an orchard lies where "Food" was.</summary>
    [Theory]
    [InlineData(0.35, false)]
    [InlineData(0.4, true)]
    public void WhatHasTakenAButtonsPlaceCountsOnceItHasBeenSeen(double after, bool counts)
    {
        Showcase.Open("menu");
        Pass(1);
        var place = App.Scenes.FindAll<TextLocalization>().Single(text => text.localizationKey == "cate_1").SceneObject
            .GetInParents<Button>()!.Box.WorldRectangle.Middle;
        Touch(place);
        Pass(after);
        Touch(place);
        Pass(1);
        Assert.Equal(counts ? Navigator.ScreenType.construction : Navigator.ScreenType.menu, Navigator.instance!.GetLastScreenType());
    }

    /// <returns>Where to press, and what a press makes one more.</returns>
    (Vector2 Place, Func<int> Count) Show(string what)
    {
        var presses = 0;
        InputManager.instance!.Began += (_, _) => presses++; // also those that the city gets
        switch (what)
        {
            case "a name":
                return (MiddleOf(App.Scenes.Find<PlayerNameIndicator>()!), () => PopupManager.instance!.openPopups.Count);
            case "a brick" or "a road":
                var kind = what == "a road" ? MapElement.Type.road0 : MapElement.Type.legoRed0;
                SceneManager.instance!.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(kind)!), inLoop: true);
                Pass(1);
                return (App.Scenes.FindAll<Picture>().Last(picture => picture.Sprite == Kit.Sprite("accept")).Box.WorldRectangle.Middle,
                    () => Told.Count(told => told.StartsWith("OnCreateStarted")));
            case "a sale":
                var decoration = SceneManager.instance!.mapElements.OfType<Decorative>().GroupBy(thing => thing.type).First(kind => kind.Count() > 3).First();
                CameraPan.instance!.MovetoImmediate(decoration.Transform.Position, Vector2.Zero);
                Hold(decoration);
                Pass(1);
                return (App.Scenes.FindAll<TextLocalization>().Last(text => text.localizationKey == "sell").SceneObject.Box.WorldRectangle.Middle,
                    () => Told.Count(told => told.StartsWith("OnDestroy")));
            case "a home":
                var home = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0];
                CameraPan.instance!.MovetoImmediate(home.Transform.Position, Vector2.Zero);
                Pass(1);
                return (OnScreen(home.Transform.Position), () => presses);
            case "a home's upgrade":
                SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0].Select(holdSelect: false);
                Pass(1);
                return (App.Scenes.FindAll<TextLocalization>().Last(text => text.localizationKey == "upgrade_button").SceneObject.Box.WorldRectangle.Middle, () => presses);
            case "a crate":
                Showcase.Open("ship");
                Pass(1);
                return (MiddleOf(App.Scenes.FindAll<CoopShipLoadItemRenderer>().Single(row => row.index == 1)),
                    () => Told.Count(told => told.StartsWith("OnHarborLoadSlot")));
            default:
                GameManager.instance!.VisitMap("Sahar", flushEvents: true);
                PassUntil(() => AppController.MAP_VISIT && AppController.instance!.loadingState == AppController.LoadingStates.loaderKilled);
                Pass(2);
                return (MiddleOf(App.Scenes.Find<LikeButton>()!), () => Player.likesReceivedTotal);
        }
    }

    static Vector2 MiddleOf(Component view) => view.SceneObject.GetInChildren<Button>()!.Box.WorldRectangle.Middle;
}
