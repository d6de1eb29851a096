namespace Pellorin.Store;

/// <summary>Manages what the store sells, and starts purchases with real money.</summary>
/// <remarks>
/// Also takes the gems that the player spends, except where the game rules take the price themselves, such as for an exchange in the store.
/// </remarks>
public sealed partial class PurchaseManager : LoadingStateHandler
{
    /// <summary>The interval in seconds at which the game checks whether a sale has started.</summary>
    /// <remarks>The store also checks each time it opens.</remarks>
    const float SaleCheckInterval = 10;

    StoreManager? storeManager;

    public static PurchaseManager? instance => Single<PurchaseManager>.Instance;

    /// <summary>The name or symbol of the currency that is shown beside prices in real money.</summary>
    public string currentCurrency => _appController.market.GetCurrency(StoreManager.currency);

    /// <summary>Returns the price of a pack in real money as text, including the currency.</summary>
    public string FormatPrice(StorePack pack) =>
        GetStorePrice(pack.key) is { Length: > 0 } price ? price : $"{Kit.Grouped(pack.cost.count)} {currentCurrency}";

    /// <summary>Returns the price of a pack as Google Play or another worldwide app store formats it, or an empty string.</summary>
    /// <remarks>The string is empty for other stores and for unknown packs.</remarks>
    public static string GetStorePrice(string? key) =>
        _appController.isGlobalMarket ? GlobalStoreIAPManager.Instance?.GetProductLocalizedPrice(key) ?? "" : "";

    public bool HasEnoughGems(int gemCount) => _player.pearl >= gemCount;

    /// <summary>
    /// Takes gems from the player, or opens the store if the player has too few. Returns whether the player had enough gems.
    /// </summary>
    public bool TryToConsumeGem(int gemCount, Player.ResourceUpdateEvent reasonEvent, string reasonId)
    {
        if (!HasEnoughGems(gemCount))
        {
            _navigator.Push(Navigator.ScreenType.purchase, new("NotEnoughGemsForRequirements"));
            _popupManager.RemoveAll();
            return false;
        }
        _player.AddPearl(-gemCount, reasonEvent, reasonId);
        if (gemCount != 0)
            _player.UpdateGemGUI(true);
        return true;
    }

    /// <summary>Opens a popup in which the player can get the missing items for gems or by watching an advert video.</summary>
    /// <param name="seconds">How long the action that needs the items will take. The popup shows no time if it is 0.</param>
    public BaseConfirmPopup OfferMissing(Requirements requirements, int seconds = 0) =>
        (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.buyRequirements, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["title"] = "gem_use_header",
            ["message"] = "gem_use_info",
            ["buttonText"] = "consume_gem_button",
            ["requirements"] = requirements,
            ["time"] = seconds,
        });

    /// <summary>
    /// Starts the purchase of a pack with real money. Returns false if another purchase is in progress or no payment provider is ready.
    /// </summary>
    /// <remarks>The player sees an alert if no payment provider is ready.</remarks>
    public bool Purchase(StorePack pack)
    {
        if (StoreManager.IsWaiting)
            return false;
        Qeltlogger.Log("**************************** START Purchase");
        AnalyticController.Instance.LogEvent("Purchase", new()
        {
            ["Market"] = _appController.market.ToString(),
            ["Initialized"] = StoreManager.HasProperStoreInitilized.ToString(),
        });
        if (!StoreManager.HasProperStoreInitilized || storeManager == null)
        {
            LogManager.Alert("don't_initialize_any_store", LogManager.Type.error, GUIUtils.GetColor(GUIUtils.Colors.redAlert));
            Qeltlogger.LogError("It didn't initialize any Store Properly.");
            return false;
        }
        Qeltlogger.Log("**************************** Has proper Purchase");
        StoreManager.IsWaiting = true;
        storeManager.LaunchPurchaseFlow(pack.key, pack);
        Qeltlogger.Log("**************************** FLOW LAUNCHED Purchase");
        return true;
    }

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        if (AppController.MAP_VISIT || _appController.connection == AppConfig.Connection.serverLess)
            // Nothing is sold in the cities of other players, or when the game runs without a server.
            return;
        SceneObject.Add(storeManager = new StoreManager());
        _trainingManager.OnLevelupEnds += () => CreateAndInitPacks().LogFailure(this);
        await CreateAndInitPacks();
        Repeat(() => UpdatePacksForSale().LogFailure(this), SaleCheckInterval, SaleCheckInterval);
    }
}
