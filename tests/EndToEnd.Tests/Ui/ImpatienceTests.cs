using System.Numerics;
using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>Tests impatient players, who press again at the same position because nothing seems to happen at once.</summary>
public sealed class ImpatienceTests : GameplayTest
{
    [Theory]
    [InlineData("a name", 0.5)] // The popup takes a moment to appear.
    [InlineData("a home", 0.5)]
    [InlineData("a home's upgrade", 0.5)]
    [InlineData("a brick", 0.3)]
    [InlineData("a sale", 0.45)] // The game has only just selected the next decoration of this type.
    [InlineData("a crate", 0.3)]
    [InlineData("a heart", 0.3)]
    public void A_quick_second_press_has_no_further_effect(string on, double after)
    {
        var (place, count) = Show(on);
        var before = count();
        Touch(place);
        Pass(after);
        Touch(place);
        Pass(1);
        Assert.Equal(before + 1, count());
    }

    /// <summary>As long as the player presses without a pause, the player has not yet seen the effect of the first press.</summary>
    [Theory, InlineData("a brick"), InlineData("a crate")]
    public void Continuous_presses_have_the_effect_of_a_single_press(string on)
    {
        var (place, count) = Show(on);
        var before = count();
        for (var i = 0; i < 8; i++)
        {
            Touch(place);
            Pass(0.15); // Together with the touch, this makes a quarter of a second between two presses.
        }
        Assert.Equal(before + 1, count());
        Pass(0.3);
        Touch(place);
        Assert.Equal(before + 2, count());
    }

    /// <summary>The button that spends gems appears where the player has accepted the price in goods.</summary>
    [Fact]
    public void Slow_presses_without_a_pause_spend_no_gems()
    {
        var popup = (BaseConfirmPopup)PopupManager.instance!.Add(PopupManager.PopupType.confirmRequirements, new Dictionary<string, object>
        {
            ["title"] = "unlock_popup_title", ["message"] = "gem_use_info", ["buttonText"] = "upgrade_button",
            ["requirements"] = new Requirements { new("brick", Player.GetResourceCount(Resource.Type.brick) + 2) },
        });
        Pass(1);
        AssertGemsAreSpentOnlyAfterPause(popup.acceptButton!.Box.WorldRectangle.Middle);
    }

    /// <summary>The last half minute of a product can be skipped for free. The same button then shows the price of the next product.</summary>
    [Fact]
    public void Slow_presses_after_a_free_skip_do_not_pay_for_the_next_product()
    {
        Showcase.Open("queue");
        var laboratory = (Factory2)Screen<FactoryQueuedScreen>().building!;
        Pass(laboratory.producer!.remainingTime - 20, 1);
        AssertGemsAreSpentOnlyAfterPause(MiddleOf(App.Scenes.Find<SkipButton>()!));
        // The player has skipped one product for free and one for gems.
        Assert.Equal(2, SentEvents.Count(told => told.StartsWith("OnCreateProductFinished")));
    }

    /// <summary>Presses the same place every 0.4 seconds, which must spend no gems, and once more after a pause, which must.</summary>
    void AssertGemsAreSpentOnlyAfterPause(Vector2 place)
    {
        var gems = Player.pearl;
        for (var i = 0; i < 8; i++)
        {
            Touch(place);
            Pass(0.3); // Together with the touch, this makes 0.4 seconds between two presses.
        }
        Assert.Equal(gems, Player.pearl);
        Pass(0.5);
        Touch(place);
        Assert.True(Player.pearl < gems);
    }

    /// <summary>The rewards appear a few seconds after the popup, where the player may press to open the chest faster.</summary>
    [Fact]
    public void Impatient_presses_choose_no_reward_before_the_player_sees_it()
    {
        Showcase.Open("chest");
        var place = new Vector2(710, 350);
        do
        {
            Touch(place);
            Pass(0.7);
        }
        while (App.Scenes.Find<CoopRewardButtonItemRenderer>() == null && PopupManager.instance!.openPopups.Count > 0);
        Touch(place);
        Pass(0.7);
        Assert.IsType<CoopRewardPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Pass(1);
        Touch(place);
        Pass(1);
        Assert.Empty(PopupManager.instance.openPopups);
    }

    /// <summary>In a dialog, a press can only continue the text, so none of them needs to be ignored.</summary>
    [Theory, InlineData(PopupManager.PopupType.mentor), InlineData(PopupManager.PopupType.simpleMentor)]
    public void Continuous_presses_skip_through_a_dialog(PopupManager.PopupType type)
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

    /// <summary>
    /// The player has seen the effect of each press, so the next press is intended. Roads can even be placed without a pause.
    /// </summary>
    [Theory]
    [InlineData("a crate", 0.45)]
    [InlineData("a brick", 0.45)]
    [InlineData("a sale", 0.6)]
    [InlineData("a road", 0.1)]
    public void Presses_with_a_pause_between_them_all_have_an_effect(string on, double after)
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

    /// <summary>The game selects the next decoration only after the long frame.</summary>
    [Fact]
    public void After_a_long_frame_no_decoration_is_sold_before_the_player_sees_it()
    {
        var (sell, count) = Show("a sale");
        var before = count();
        Touch(sell);
        Clock.PassFrame(0.6);
        Touch(sell);
        Assert.Equal(before + 1, count());
    }

    /// <summary>
    /// After a sale, the game automatically selects the next decoration of the same type. But the player means the one that was tapped.
    /// </summary>
    [Fact]
    public void After_a_sale_the_player_can_tap_and_sell_another_decoration()
    {
        var (sell, _) = Show("a sale");
        var sold = Assert.IsType<EditModeScreen>(Navigator.instance!.Peek()).building!.type;
        Touch(sell);
        Pass(0.2);
        var other = SceneManager.instance!.mapElements.OfType<Decorative>().First(thing =>
            thing.type != sold && OnScreen(thing.Transform.Position) is { X: > 200 and < 1080, Y: > 200 and < 600 } place
                && Touched.At(place) == thing);
        Touch(OnScreen(other.Transform.Position));
        Pass(0.5);
        Touch(sell);
        Assert.Null(other.Alive());
    }

    /// <summary>The player must not sell a decoration that is outside the window or behind the buttons.</summary>
    /// <param name="x">The horizontal distance from the middle of the window to the decoration, in pixels.</param>
    /// <param name="y">The distance upwards, in pixels.</param>
    [Theory]
    [InlineData(900, 0)]
    [InlineData(0, -320)]
    public void A_hidden_decoration_comes_into_view_before_it_can_be_sold(int x, int y)
    {
        var (sell, count) = Show("a sale");
        var before = count();
        var sold = Screen<EditModeScreen>().building!.Transform.Position;
        CameraPan.instance!.MovetoImmediate(sold, new(x, y));
        Touch(sell);
        Pass(4); // The first camera movement of a session is slow.
        Assert.Equal(before, count());
        Assert.True(OnScreen(sold) is { X: > 0 and < 1280, Y: > 120 and < 720 });
        Touch(sell);
        Assert.Equal(before + 1, count());
    }

    /// <summary>The mouse is still where the closed button was, and drags the city from there.</summary>
    [Theory]
    [InlineData("popup", 0.05)] // The popup is still closing.
    [InlineData("popup", 0.4)]
    [InlineData("page", 0.05)]
    public void A_drag_right_after_closing_a_popup_or_page_moves_the_city(string closed, double after)
    {
        if (closed == "page")
            Showcase.Open("settings");
        else
            PopupManager.instance!.AddNotice("", "city_saved_again_message", "ok_button");
        Pass(1);
        var place = closed == "page" ? new(640, 360)
            : App.Scenes.FindAll<TextLocalization>()
                .Last(text => text.localizationKey == "ok_button").SceneObject.Box.WorldRectangle.Middle;
        var home = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0].Transform.Position;
        if (closed == "page")
            Navigator.instance!.OverlayClicked(); // Closes the page, as the Escape key does.
        else
            Touch(place);
        Pass(after);
        var before = OnScreen(home);
        Touch([.. Enumerable.Range(0, 21).Select(step => place + new Vector2(10 * step, 0))]);
        Assert.True(Vector2.Distance(before, OnScreen(home)) > 50);
    }

    /// <summary>After the first press, the card of an orchard is at the position of the category "Food".</summary>
    [Theory]
    [InlineData(0.35, false)]
    [InlineData(0.4, true)]
    public void A_button_that_replaces_another_reacts_only_once_the_player_has_seen_it(double after, bool counts)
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

    /// <returns>The position to press, and a function whose result each effective press must increase by one.</returns>
    (Vector2 Place, Func<int> Count) Show(string what)
    {
        var presses = 0;
        InputManager.instance!.Began += (_, _) => presses++; // Also counts presses on the city.
        switch (what)
        {
            case "a name":
                return (MiddleOf(App.Scenes.Find<PlayerNameIndicator>()!), () => PopupManager.instance!.openPopups.Count);
            case "a brick" or "a road":
                var kind = what == "a road" ? MapElement.Type.road0 : MapElement.Type.legoRed0;
                SceneManager.instance!.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(kind)!), inLoop: true);
                Pass(1);
                return (App.Scenes.FindAll<Picture>().Last(picture => picture.Sprite == Kit.Sprite("accept")).Box.WorldRectangle.Middle,
                    () => SentEvents.Count(told => told.StartsWith("OnCreateStarted")));
            case "a sale":
                var decoration = SceneManager.instance!.mapElements.OfType<Decorative>().GroupBy(thing => thing.type)
                    .First(kind => kind.Count() > 3).First();
                CameraPan.instance!.MovetoImmediate(decoration.Transform.Position, Vector2.Zero);
                Hold(decoration);
                Pass(1);
                return (App.Scenes.FindAll<TextLocalization>()
                    .Last(text => text.localizationKey == "sell").SceneObject.Box.WorldRectangle.Middle,
                    () => SentEvents.Count(told => told.StartsWith("OnDestroy")));
            case "a home":
                var home = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0];
                CameraPan.instance!.MovetoImmediate(home.Transform.Position, Vector2.Zero);
                Pass(1);
                return (OnScreen(home.Transform.Position), () => presses);
            case "a home's upgrade":
                SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0].Select(holdSelect: false);
                Pass(1);
                return (App.Scenes.FindAll<TextLocalization>()
                    .Last(text => text.localizationKey == "upgrade_button").SceneObject.Box.WorldRectangle.Middle, () => presses);
            case "a crate":
                Showcase.Open("ship");
                Pass(1);
                return (MiddleOf(App.Scenes.FindAll<CoopShipLoadItemRenderer>().Single(row => row.index == 1)),
                    () => SentEvents.Count(told => told.StartsWith("OnHarborLoadSlot")));
            default:
                VisitCity("Sahar");
                Pass(2);
                return (MiddleOf(App.Scenes.Find<LikeButton>()!), () => Player.likesReceivedTotal);
        }
    }

    static Vector2 MiddleOf(Component view) => view.SceneObject.GetInChildren<Button>()!.Box.WorldRectangle.Middle;
}
