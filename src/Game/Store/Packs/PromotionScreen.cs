namespace Pellorin.Store;

/// <summary>A page that advertises a bundle, which is a pack in the store with several types of items.</summary>
/// <param name="shownAt">The setting in which the time of the last appearance is saved, so that the page does not appear too often.</param>
/// <param name="description">The text key of the description.</param>
public abstract class PromotionScreen(UserPrefs.prefKey shownAt, string description) : BaseScreen
{
    /// <summary>The time in seconds before the same advertising page may appear again.</summary>
    const int Pause = 7200;

    readonly TextLocalization descriptionText = new(description);
    SceneObject card = null!;
    int openedTime;
    bool hasStartedPurchasePromotePack;
    StorePack? pack;

    /// <summary>
    /// The bundle (a pack with several types of items) that this page advertises. Null if the store has no bundles for this player.
    /// </summary>
    protected abstract StorePack? Promoted { get; }

    /// <summary>The name of this page in the events for the analytics services.</summary>
    string Name => GetType().Name;

    /// <summary>
    /// Opens an advertising page as soon as the player is not busy, unless the page has appeared recently, according to the time in the
    /// setting <paramref name="shownAt"/>.
    /// </summary>
    public static void OpenWhenFree(Action open, UserPrefs.prefKey shownAt)
    {
        var controller = ScreenController.instance!;
        if (IsDue())
            controller.CallWhenScreenIsFree(() =>
            {
                if (IsDue()) // The page may have been requested several times while the player was busy.
                    open();
                // If no page has opened, the next postponed action must not wait until the player closes another one.
                controller.CallProperActionIfExist();
            });

        bool IsDue() => TimeManagerCore.UtcNowTimestamp - UserPrefs.GetInt(shownAt, 0) > Pause;
    }

    /// <summary>
    /// Builds the page, which shows the image <paramref name="host"/>, with the description below it, beside the advertised bundle.
    /// </summary>
    protected SceneObject Build(SceneObject host)
    {
        card = BundleItemRenderer.Build();
        var row = card.Get<BundleItemRenderer>()!;
        row.onPackClicked = _ => StartPurchasePromotedPack();
        return ScreenFrame.Page(this, new("purchase_title"), new SceneObject("Offer", Box.Fill())
        {
            new Row { Spacing = 24, Padding = new(20, 0, 20, 0), Align = Anchor.Center },
            new SceneObject("Host", Box.Fill())
            {
                new Column { Spacing = 14, Align = Anchor.Center },
                host,
                Kit.Paragraph(descriptionText, 28),
            },
            new SceneObject("Bundle", new Box(330, 460)) { card },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        openedTime = TimeManagerCore.UtcNowTimestamp;
        UserPrefs.SetInt(shownAt, openedTime);
        hasStartedPurchasePromotePack = false;
        base.Open(args);
        AnalyticController.Instance.LogEvent(Name + "Opened");
        pack = Promoted?.Deepclone();
        card.Active = pack != null;
        if (pack != null)
            card.Get<BundleItemRenderer>()!.SetData(pack);
    }

    public override void Closed()
    {
        if (!hasStartedPurchasePromotePack)
            LogTime("ClosedNoBuy");
    }

    void StartPurchasePromotedPack()
    {
        hasStartedPurchasePromotePack = true;
        LogTime("BuyClicked");
        _purchaseManager.Purchase(pack!);
        Close();
    }

    void LogTime(string what) => AnalyticController.Instance.LogEvent(Name + what,
        new() { ["SecondsInScreen"] = (TimeManagerCore.UtcNowTimestamp - openedTime).ToString() });
}
