/*
 * Checks that gem prices are taken exactly once, never by an accidental press, and equally in the
 * game and in the server's account. A table of cases runs through Pay, which resets the player's
 * money and gems, opens one popup, answers it and measures the difference. Another test touches
 * the screen at the place where a popup's button will appear. The last test makes real purchases
 * in the city through its local function Buy, which accepts the price popups and then compares the
 * player with the account.
 */
using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.EndToEnd;

/// <summary>Tests the popups that ask for gems, or that sell missing money and goods for gems.</summary>
public sealed class PricePopupTests : GameplayTest
{
    /// <summary>
    /// The prices in the table are 0 or 2 gems, so Rich can pay each of them, while Poor can pay
    /// only the price of 0.
    /// </summary>
    const int Rich = 10, Poor = 1;

    /// <summary>
    /// Each case starts with the popup, its price in gems, the player's gems, and whether the player watches a video instead of paying.
    /// Then follow the expected results: how the popup is answered, how many gems it takes, and for how many gems it adds money.
    /// </summary>
    static readonly (PopupManager.PopupType Popup, int Price, int Gems, bool Watches, string Answer, int Taken, int Bought)[] cases =
    [
        (buyRequirements, 2, Rich, false, "2 gems", 2, 2),
        (buyRequirements, 2, Rich, true, "a video for 2", 0, 2),
        (buyRequirements, 2, Poor, false, "the store", 0, 0),
        (buyRequirements, 0, Poor, false, "0 gems", 0, 0),
        (confirmRequirements, 2, Rich, false, "2 gems", 2, 2),
        (confirmRequirements, 2, Rich, true, "0 gems", 0, 2),
        (confirmRequirements, 2, Poor, false, "the store", 0, 0),
        (confirmRequirements, 0, Poor, false, "0 gems", 0, 0),
        (consumeGem, 2, Rich, false, "2 gems", 2, 0),
        (consumeGem, 2, Rich, true, "a video for 2", 0, 0),
        (consumeGem, 2, Poor, false, "the store", 0, 0),
        (consumeGem, 0, Poor, false, "0 gems", 0, 0),
        (confirmGem, 2, Rich, false, "2 gems", 0, 0), // The caller of this popup takes the gems itself.
        (confirmGem, 2, Poor, false, "the store", 0, 0),
        (confirmGem, 0, Poor, false, "0 gems", 0, 0),
    ];

    /// <summary>
    /// The cases share one game session, so each relies on Pay to reset what the previous one has
    /// left. A price taken twice would show up as "2 gems2 gems" and 4 gems taken instead of 2.
    /// </summary>
    [Fact]
    public void Each_price_popup_takes_its_price_only_once() => Assert.All(cases, one =>
        Assert.Equal((one.Answer, one.Taken, one.Bought), Pay(one.Popup, one.Price, one.Gems, one.Watches)));

    /// <summary>
    /// The player presses again because nothing seemed to happen. Meanwhile, a popup with a price has opened below the pointer.
    /// </summary>
    [Fact]
    public void A_press_right_after_a_price_popup_opens_pays_nothing()
    {
        var price = new Dictionary<string, object> { ["gemCount"] = 2 };
        var button = ((BaseConfirmPopup)PopupManager.instance!.Add(consumeGem, price)).acceptButton!;
        Pass(1);
        // The position is read while a popup of the same type is open. The popup that opens later
        // has its button at this place, so the same touch hits it.
        var finger = button.Box.WorldRectangle.Middle;
        PopupManager.instance.RemoveAll();
        Pass(1);
        InputManager.instance!.Ended += Open;

        // This touch hits no popup. Its end opens one through the handler below, so the number of
        // gems read next is the number before any payment.
        Touch(finger);
        var gems = Player.pearl;
        Pass(0.5);
        // The popup has been open for only half a second, so this press must be ignored. The third
        // touch, another half second later, must pay the 2 gems.
        Touch(finger);
        Assert.Equal(gems, Player.pearl);
        Pass(0.5);
        Touch(finger);
        Assert.Equal(gems - 2, Player.pearl);

        void Open(InputManager sender, InputEvent.TouchEventArgs args)
        {
            // Without this line, the later touches would open further popups.
            sender.Ended -= Open;
            PopupManager.instance!.Add(consumeGem, price);
        }
    }

    /// <summary>The player has gems, but neither money nor goods. The game and the server must take the same price.</summary>
    [Fact]
    public void A_price_paid_in_gems_is_the_same_in_the_game_and_on_the_server()
    {
        (Account.Money, Account.Pearl) = (0, 5000);
        // Without money and goods, the purchases below must be paid in gems. The restart loads
        // this state into the game, and the 5000 gems have to last for all of them.
        Account.Storage.Clear();
        StartGame();
        var city = SceneManager.instance!.mapElements;
        Buy("a customer's goods", () =>
        {
            Tap(city.GetAll(MapElement.Type.order)[0]);
            Pass(2);
            Click(Screen<OrderScreen>().SceneObject.GetAllInChildren<MaskableGraphicButton>().Single(one => one.SceneObject.Name == "Fill")
                .SceneObject);
        });
        Buy("a wagon's load", () =>
        {
            Tap(Caravansary.instance!);
            Pass(1);
            Click(App.Scenes.FindAll<PortOrderItemRenderer>().First().SceneObject);
            Click("load_button");
        });
        Buy("the upgrade of a home", () =>
        {
            Tap(city.OfType<Residency>().First(home => home is { state: Building.State.normal, isMaxedLevel: false }));
            Click("upgrade_button");
        });
        Buy("land", () =>
        {
            Tap(city.OfType<Obstacle>().First(land => !land.locked));
            Click("remove_popup_button_label");
        });
        // This purchase must come before the change of the trader, because the check after that
        // change looks for the sold offer.
        Buy("a trader's offer", () =>
        {
            var center = city.Get<TradeCenter>(MapElement.Type.tradeCenter)!;
            Tap(center);
            Pass(1);
            Screen<TradeCenterScreen>().BuyOffer(center.packs.First(pack => pack.cost.name == "money"), 0, 0);
        });
        Buy("another trader", () =>
        {
            Tap(city.Get<TradeCenter>(MapElement.Type.tradeCenter)!);
            Pass(1);
            var screen = Screen<TradeCenterScreen>();
            // The button has no fixed key to search for, so it is found by its label, which is the
            // formatted price.
            var price = Kit.Number(screen.GemCalculator());
            Click(screen.SceneObject.GetAllInChildren<TextLocalization>().First(text => text.localizationKey == price)
                .SceneObject.GetInParents<Button>()!.SceneObject);
        });
        // The previous trader, who has sold an offer, is gone.
        Assert.DoesNotContain(city.Get<TradeCenter>(MapElement.Type.tradeCenter)!.packs, pack => pack.key == StorePack.Collected);
        Buy("a larger trade center", () =>
        {
            Tap(city.Get<TradeCenter>(MapElement.Type.tradeCenter)!);
            Pass(1);
            Screen<TradeCenterScreen>().Upgrade("", "", "");
        });
        Buy("a product's ingredients", () =>
        {
            var laboratory = city.GetAll<Factory2>(MapElement.Type.ecosystem)[0];
            laboratory.Produce(laboratory.availableProducts[0]);
        });

        // Runs one purchase from the city view and leaves the city view open for the next one. The
        // purchases share a session, so each starts with what the earlier ones have left.
        void Buy(string what, Action begin)
        {
            var before = Player.pearl;
            begin();
            Pass(1);
            // One purchase may ask more than once, for example first for the missing goods and
            // then for the gems. The loop accepts until the top popup is of another type or none
            // is open.
            while (PopupManager.instance!.openPopups.LastOrDefault() is ConfirmRequirementsPopup or ConsumeGemPopup or ConfirmGemPopup)
            {
                ((BaseConfirmPopup)PopupManager.instance.openPopups[^1]).acceptButton!.Click();
                Pass(1);
            }
            Navigator.instance!.PopAll(quick: true);
            // The game needs time to tell the server about the purchase before the two are
            // compared.
            Pass(35, frame: 0.5);
            // If no popup had asked for gems, the game and the server would agree without having
            // tested anything.
            Assert.True(Player.pearl < before, $"There was no offer for {what}.");
            // The name stands on both sides only so that a failure shows which purchase differs.
            Assert.Equal((what, Player.pearl, Player.money, Player.storage.sum),
                (what, Account.Pearl, Account.Money, Account.Storage.Values.Sum()));
        }
    }

    (string Answer, int Taken, int Bought) Pay(PopupManager.PopupType type, int price, int gems, bool watches)
    {
        // Converts between money and gems: a price of 2 asks for 120 money, and 120 money received
        // counts as 2 gems bought. The division drops any remainder, so 119 would count as 1.
        const int MoneyForGem = 60;
        CloseAll();
        Player.setVariable("money", new(0));
        Player.setVariable("pearl", new(gems));
        var answer = "";
        var popup = (BaseConfirmPopup)PopupManager.instance!.Add(type, new Dictionary<string, object>
        {
            ["title"] = "gem_use_header", ["message"] = "gem_use_info", ["buttonText"] = "consume_gem_button",
            ["gemCount"] = price, ["requirements"] = new Requirements { new("money", price * MoneyForGem) },
        });
        // Appends instead of assigning, so that a second accept event stays visible. Only the
        // first popup is observed. If a video pays in the popup that follows confirmRequirements,
        // this event therefore reports "0 gems".
        popup.OnAccept += (_, args) => answer += args.VideoGems > 0 ? $"a video for {args.VideoGems}" : $"{args.Gems} gems";
        Pass(1);
        // With a price of 0 nothing is missing, so the first popup is itself the last one and is
        // answered below.
        if (type == confirmRequirements && price > 0)
            TapTwice(popup); // The first popup opens another one, which offers the missing money for gems.
        if (watches)
        {
            Click("watch_video_button");
            Pass(12);
        }
        else
            TapTwice((BaseConfirmPopup)PopupManager.instance.openPopups[^1]);
        // Also appended, so a popup that both accepts and opens the store fails its case.
        if (Navigator.instance!.Peek() is PurchaseScreen)
            answer += "the store";
        return (answer, gems - Player.pearl, Player.money / MoneyForGem);
    }

    /// <summary>
    /// No frame passes between the two clicks, so the second one reaches the popup before it can
    /// have finished closing.
    /// </summary>
    void TapTwice(BaseConfirmPopup popup)
    {
        popup.acceptButton!.Click();
        popup.acceptButton.Click();
        Pass(1);
    }
}
