namespace Pellorin.Hud;

/// <summary>Shows how many gems the player has, and the bonus of the current gem sale.</summary>
/// <remarks>A plus sign leads to the store, if this version of the game has one.</remarks>
public abstract class GemCounter : Indicator
{
    readonly TextLocalization bonusSaleText = new("store_bonus_sale_text");
    readonly TextLocalization bonusTimeText = new();
    readonly Picture frameWithPlus = Kit.Picture("plus");
    SceneObject bonusObject = null!;

    protected TextLocalization bonusPercentageText { get; } = new();

    protected override float EndMargin => 32;

    protected static bool HasStore => _appController.appConfig.market != AppConfig.Market.Disabled;

    public SceneObject Build(float width)
    {
        var view = Build("gem", width);
        view.Add(new CanvasGroup());
        view.Add(new MaskableGraphicButton(OnButtonClick));
        view.Add(new SceneObject("Plus", Box.At(7, 1, 38, 38, Anchor.Right)) { frameWithPlus });
        view.Add(bonusObject = BuildSale(width));
        bonusObject.Active = false;
        return view;
    }

    protected virtual SceneObject BuildSale(float width) => new("Sale", Box.At(0, -52, width, 79, Anchor.Top))
    {
        Kit.Picture("panel-dark"),
        new Column { Padding = new(10, 6, 10, 8), Align = Anchor.Center },
        Line(bonusSaleText),
        Line(bonusPercentageText),
        Line(bonusTimeText),
    };

    protected abstract void OnButtonClick();

    /// <summary>Shows the player's gems, and keeps the counter up to date until <see cref="Unfollow"/> is called.</summary>
    /// <remarks>The displayed gem sale is also kept up to date.</remarks>
    protected void Follow()
    {
        _player.GemGUIUpdate += Player_GemGUIUpdate;
        _purchaseManager.SpecialTimeChange += PurchaseManager_SpecialTimeChange;
        UpdateLabel(Kit.Number(_player.pearl));
        frameWithPlus.SceneObject.Active = HasStore;
    }

    protected void Unfollow()
    {
        // During a reload, the managers may already have been destroyed, so that their instances are null.
        Player.instance?.GemGUIUpdate -= Player_GemGUIUpdate;
        PurchaseManager.instance?.SpecialTimeChange -= PurchaseManager_SpecialTimeChange;
    }

    protected async Task CheckSale()
    {
        var isRunning = await _purchaseManager.InSpecialSelling();
        if (!IsDestroyed)
            await ShowSale(isRunning ? _purchaseManager.countdownRemaining : 0);
    }

    void Player_GemGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args)
    {
        UpdateLabel(Kit.Number(_player.pearl));
        if (args.hasAnimation)
            PunchAnimation();
    }

    /// <summary>Updates the remaining time of the gem sale every second.</summary>
    /// <param name="args">The event data. Its offset is the remaining time of the sale, in seconds.</param>
    void PurchaseManager_SpecialTimeChange(TimeManager sender, Events.TimeChangeEventArgs args) => ShowSale(args.offset).LogFailure(this);

    async Task ShowSale(int secondsLeft)
    {
        var wasShown = bonusObject.Active;
        bonusObject.Active = secondsLeft > 0 && HasStore;
        if (bonusTimeText.SceneObject != null) // On a page, the counter has no space for the remaining time, so the text has no object.
            bonusTimeText.SetText(false, Toolbox.ConvertToTimeFormat(secondsLeft));
        if (wasShown || !bonusObject.Active)
            return;
        var bonus = await _purchaseManager.GetHighestBonusRate();
        if (!IsDestroyed)
            bonusPercentageText.SetText(false, Kit.Percent((int)bonus));
    }

    static SceneObject Line(TextLocalization text) => new("Text", Box.Top(21)) { Kit.Caption(17), text };
}
