namespace Pellorin.Store;

/// <summary>One bundle, advertised. Each kind remembers when it was shown, so that its opener does not ask too often.</summary>
/// <param name="shownAt">Where that is kept.</param>
/// <param name="description">What is said about the bundle.</param>
public abstract class PromotionScreen(UserPrefs.prefKey shownAt, string description) : BaseScreen
{
    /// <summary>Seconds between two showings.</summary>
    const int Pause = 7200;

    readonly TextLocalization descriptionText = new(description);
    SceneObject card = null!;
    int openedTime;
    bool hasStartedPurchasePromotePack;
    StorePack? pack;

    /// <summary>What the player is to be tempted with; none if the store has no bundles today.</summary>
    protected abstract StorePack? Promoted { get; }

    /// <summary>How the analytics call it.</summary>
    string Name => GetType().Name;

    /// <summary>Opens an offer in a quiet moment, unless it was shown a short while ago.</summary>
    public static void OpenWhenQuiet(Action open, UserPrefs.prefKey shownAt)
    {
        if (TimeManagerCore.UtcNowTimestamp - UserPrefs.GetInt(shownAt, 0) > Pause)
            ScreenController.instance!.CallWhenQuiet(open);
    }

    /// <param name="host">Stands beside the bundle and speaks.</param>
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
