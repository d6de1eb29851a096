namespace Pellorin.Trade;

/// <summary>The screen of the trade center, with the trader's offers or the time until the next trader arrives.</summary>
/// <remarks>The player can pay gems so that another trader comes at once.</remarks>
public sealed class TradeCenterScreen : MapElementScreen
{
    readonly ListUI offers = new(TradeCenterItemRenderer.Build);
    readonly SkeletonGraphic buildingSkeleton = new()
    {
        Data = ResourceManager.GetSkeleton("dealer", ResourceManager.SkeletonType.overlay),
    };
    readonly Button finishButton = new();
    readonly TextLocalization messageText = new(), gemCountText = new(), gemUsageMessageText = new();
    SceneObject content = null!, closeMessageText = null!;

    /// <summary>The number of seconds until the trader arrives or leaves.</summary>
    int remaining;

    bool isPlayingThanksAnimation;
    int idleAnimationCounter;

    static TradeCenter? Center => _sceneManager.mapElements.Get<TradeCenter>(MapElement.Type.tradeCenter);

    static bool IsSelling => Center?.sellingState == TradeCenter.SellingState.selling;

    public static SceneObject Build()
    {
        var screen = new TradeCenterScreen();
        screen.content = Kit.List(screen.offers, new(TradeCenterItemRenderer.Width, TradeCenterItemRenderer.Height) { Spacing = new(12) });
        screen.closeMessageText = new("Closed", Box.Fill()) { Kit.Nothing(new("tradeCenter_closed_message")) };
        return ScreenFrame.Stage(screen, new("tradeCenter"), Counters.BuildForPage(), new SceneObject("Bazaar", Box.Fill())
        {
            new Row { Spacing = 20, StacksBelowWidth = ScreenFrame.NarrowWidth },
            new SceneObject("Dealer", Box.Left(290))
            {
                Kit.Picture("stage"),
                new Column { Padding = new(16, 16, 16, 18), Spacing = 8, Align = Anchor.Center },
                new SceneObject("Drawing", Box.Fill()) { new MinimumHeight(260), screen.buildingSkeleton },
                Light(screen.messageText, 22, 58),
                Light(screen.gemUsageMessageText, 18, 48),
                Kit.PriceButton("green", null, screen.gemCountText, screen.finishButton, 190),
                new CaravansaryStorageIndicator().Build("storage", 190),
            },
            new SceneObject("Offers", Box.Fill()) { screen.content, screen.closeMessageText },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        ShowOffers();
        Center!.SellingStateChange += TradeCenter_SellingStateChangeHandler;
        Center.PackTimeChange += TradeCenter_PackTimeChangeHandler;
        TradeCenter_PackTimeChangeHandler(Center);
        // If the player opens the screen again quickly, the trader may still be saying thanks for the last purchase. The idle animation
        // ends that early.
        isPlayingThanksAnimation = false;
        PlayIdleAnimation();
    }

    public override void StartClosing()
    {
        base.StartClosing();
        Center?.SellingStateChange -= TradeCenter_SellingStateChangeHandler;
        Center?.PackTimeChange -= TradeCenter_PackTimeChangeHandler;
    }

    public override void Closed()
    {
        base.Closed();
        // If the player has opened the trade center again while the screen was still closing, it must stay selected. It must also stay
        // selected during an upgrade. Otherwise, the bar with the remaining time would disappear.
        if (_navigator.Peek() != this && Center?.state == Building.State.normal)
            owner?.DeSelect();
    }

    /// <summary>Returns the price in gems for another trader to come now.</summary>
    /// <remarks>While a trader is there, the price stays the same until the trader leaves.</remarks>
    public int GemCalculator() => Center switch
    {
        { sellingState: TradeCenter.SellingState.selling } center =>
            _timeManager.CalculateTimeToGem(center.sellingCoolDown, center.sellingCoolDown, isConstruction: false),
        { sellingState: TradeCenter.SellingState.waiting } center =>
            _timeManager.CalculateTimeToGem(center.waitingCoolDown, remaining, isConstruction: false),
        _ => 0,
    };

    /// <summary>
    /// Buys an offer of the trader, or tells the player what is missing. The gems are those that the player has paid, or earned by watching
    /// a video, for missing money.
    /// </summary>
    /// <remarks>Missing money is offered for gems. If the warehouse lacks space, a message tells the player so.</remarks>
    public void BuyOffer(StorePack pack, int gemUsed, int videoWatchedGemsGained)
    {
        if (pack.type != StorePack.Type.exchange || pack.key == StorePack.Collected)
            return;
        var (center, bought) = (Center!, pack.outcomes[0]);
        var purchase = new ExecutionContext(center.typeString, center, "OnSystemBuy",
            ("product", bought.name), ("count", bought.count), ("costType", pack.cost.name), ("costAmount", pack.cost.count));
        if (!_scriptEngine.FireCheck(purchase))
        {
            OfferMissing(pack);
            return;
        }
        _scriptEngine.FireEvent(purchase);
        pack.key = StorePack.Collected;
        Report(center, pack, videoWatchedGemsGained > 0 ? 0 : gemUsed, videoWatchedGemsGained);

        var place = new Vector3(_inputManager.inputPosition, 0);
        GUIAnimator.ReduceOneByOne([pack.cost], place, 1, preventGUIUpdating: true); // The warehouse counter must wait for the goods.
        _player.UpdateGUI(pack.cost.product.type);
        GUIAnimator.AchieveOneByOne(bought, place, 1.5f, 0.5f);
        _soundManager.Play("boop", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
        center.packs.BackupOfferData();
        // If the trader left while the player was paying gems for missing money, the list no longer contains this offer.
        if (offers.data?.IndexOf(pack) is >= 0 and var index)
            offers.Replace(index, pack);
        Thank();
    }

    /// <summary>Asks the player whether to pay the gems for the next level of the trade center, and then starts the upgrade.</summary>
    /// <remarks>The title and the message are text keys. The button shows the price instead of a text.</remarks>
    public override void Upgrade(string title, string message, string buttonText, params string[] messageArguments)
    {
        var center = Center!;
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.confirmGem, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["title"] = title,
            ["message"] = message,
            ["buttonText"] = buttonText,
            ["gemCount"] = center.upgradeRequirements.sum,
            ["time"] = center.constructionTime,
        });
        popup.OnAccept += (_, args) =>
        {
            if (!center.Upgrade(args.Gems))
                return;
            _player.UpdateGemGUI(false);
            _soundManager.Play("beepboop", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: true);
        };
    }

    protected override void OnStarted()
    {
        finishButton.Clicked += Skip;
        offers.CustomEvent += OnClickEventCalled;
        Center!.SellingStateChange -= Announce; // An earlier page, built for another window size, may have subscribed already.
        Center.SellingStateChange += Announce;
    }

    static SceneObject Light(TextLocalization text, float fontSize, float height) => new("Text", Box.Top(height))
    {
        new Label { FontSize = fontSize, SmallestSize = 12, Wraps = true, Color = Kit.Paper }, text,
    };

    void ShowOffers()
    {
        (content.Active, closeMessageText.Active) = (IsSelling, !IsSelling);
        offers.data = IsSelling ? [.. Center!.packs] : null;
        gemUsageMessageText.SetText(true, IsSelling ? "tradeCenter_modal_selling_skip_message" : "tradeCenter_modal_waiting_skip_message");
    }

    static void Report(TradeCenter center, StorePack pack, int gemUsed, int videoGems)
    {
        List<(string, object?)> details =
        [
            ("product", pack.outcomes[0].name), ("count", pack.outcomes[0].count),
            ("costType", pack.cost.name), ("costAmount", pack.cost.count), AdsManager.VideoGemsParameter(videoGems),
        ];
        var gems = gemUsed > 0 ? gemUsed : videoGems == 0 && pack.cost.name == "gem" ? pack.cost.count : 0;
        if (gems > 0)
            details.AddRange([("gems", gems), ("cgem", _player.pearl)]);
        center.Tell("OnSystemBuy", [.. details]);
    }

    void OfferMissing(StorePack pack)
    {
        if (_player.storage.sum + pack.outcomes.sum > _player.storageMaxCapacity)
            GUIUtils.ShowStorageOverFlowAlert();
        else if (pack.cost.name != "gem")
        {
            var popup = _purchaseManager.OfferMissing([pack.cost]);
            popup.OnAccept += (_, args) => BuyOffer(pack, args.Gems, args.VideoGems);
        }
        else if (_appController.market != AppConfig.Market.Disabled)
            _navigator.Push(Navigator.ScreenType.purchase, new(SceneObject.Name));
    }

    void Skip()
    {
        var price = GemCalculator();
        if (price <= 0)
        {
            Center!.RequestNewOffers(fastForward: true);
            return;
        }
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.consumeGem, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["gemCount"] = price,
            ["wait"] = remaining,
            ["title"] = "tradeCenter_call_message",
            ["reasonEvent"] = Player.ResourceUpdateEvent.TradeCenter,
            ["reasonDetails"] = "refresh",
        });
        popup.OnAccept += (_, args) => Renew(args);
    }

    void Renew(BaseConfirmPopup.BasePopupArgs args)
    {
        var center = Center!;
        center.RequestNewOffers(fastForward: true);
        center.Tell("OnSkipTradeCenterWait", ("remainingTime", IsSelling ? remaining + center.waitingCoolDown : remaining),
            ("gems", args.Gems), ("cgem", _player.pearl), AdsManager.VideoGemsParameter(args.VideoGems));
        _soundManager.Play("beepboop", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
    }

    void OnClickEventCalled(ListUI sender, ListEvent.ListCustomEventArgs args)
    {
        if (args.selectedItem is StorePack { type: StorePack.Type.exchange } pack)
            BuyOffer(pack, 0, 0);
        else
            Upgrade("tradeCenter_upgrade_requirements_header", "tradeCenter_upgrade_requirements_info", "upgrade_button");
    }

    void TradeCenter_PackTimeChangeHandler(TradeCenter sender)
    {
        remaining = (IsSelling ? sender.packs.deadline : sender.packs.arrivalTime) - TimeManagerCore.UtcNowTimestamp;
        messageText.SetText(true, IsSelling ? "tradeCenter_dealer_leaving_message" : "tradeCenter_dealer_coming_message",
            Toolbox.ConvertToTimeFormat(Math.Max(0, remaining)));
        var price = GemCalculator();
        gemCountText.SetText(price <= 0, price > 0 ? Kit.Number(price) : "skip_free");
    }

    void TradeCenter_SellingStateChangeHandler(TradeCenter sender)
    {
        if (IsSelling)
        {
            ShowOffers();
            TradeCenter_PackTimeChangeHandler(sender);
        }
        else
            Close();
    }

    static void Announce(TradeCenter sender)
    {
        if (IsSelling && _navigator.Peek() is not TradeCenterScreen)
            _toastManager.AddToQueue(new(ToastManager.Type.simple, Visit, new Dictionary<string, object>
            {
                ["text"] = "tradeCenter_dealer_arrived_message", ["icon"] = "tradeCenterIcon",
            }));

        void Visit()
        {
            _sceneManager.DispatchEarthTouch(passTrainingLock: false);
            sender.Select(false);
        }
    }

    /// <summary>Plays the next of the trader's two idle animations, which alternate.</summary>
    void PlayIdleAnimation() => Play($"idle{idleAnimationCounter++ % 2}");

    void Thank()
    {
        if (isPlayingThanksAnimation)
            return;
        isPlayingThanksAnimation = true;
        Play(_localization.locale == Localization.Locales.fa_IR ? "FarsiThanks" : "EnglishThanks");
    }

    void Play(string animation)
    {
        CancelDelay(GoOn);
        if (buildingSkeleton.State?.Set(0, animation, loop: false) is { } track)
            Delay(GoOn, track.Duration);
    }

    void GoOn()
    {
        isPlayingThanksAnimation = false;
        PlayIdleAnimation();
    }
}
