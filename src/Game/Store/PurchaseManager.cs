namespace Pellorin.Store;

/// <summary>The store's catalogue, and the one place where gems are spent and purchases begin.</summary>
public sealed partial class PurchaseManager : LoadingStateHandler
{
    /// <summary>Seconds after which the city shows a new sale at the latest. The store looks when it opens.</summary>
    const float SaleInterval = 10;

    StoreManager? storeManager;

    public static PurchaseManager? instance => Single<PurchaseManager>.Instance;

    /// <summary>The word beside prices in real money.</summary>
    public string currentCurrency => _appController.market.GetCurrency(StoreManager.currency);

    /// <summary>A price in real money.</summary>
    public string WritePrice(StorePack pack) =>
        GetStorePrice(pack.key) is { Length: > 0 } price ? price : $"{Kit.Number(pack.cost.count)} {currentCurrency}";

    /// <summary>The worldwide stores write their prices themselves. "" for all others, and for what they do not know.</summary>
    public static string GetStorePrice(string? key) =>
        _appController.isGlobalMarket ? GlobalStoreIAPManager.Instance?.GetProductLocalizedPrice(key) ?? "" : "";

    public bool HasEnoughGems(int gemCount) => _player.pearl >= gemCount;

    /// <summary>Takes gems. Without enough of them the player finds himself in the store.</summary>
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

    /// <summary>Starts to buy a pack with real money.</summary>
    /// <returns>False if that cannot be now: another purchase is on its way, or no store is there, which the player is told.</returns>
    public bool Purchase(StorePack pack)
    {
        if (StoreManager.IsWaiting)
            return false;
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
        StoreManager.IsWaiting = true;
        storeManager.LaunchPurchaseFlow(pack.key, pack);
        return true;
    }

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        if (AppController.MAP_VISIT || _appController.connection == AppConfig.Connection.serverLess)
            return; // nothing is sold there
        SceneObject.Add(storeManager = new StoreManager());
        _trainingManager.OnLevelupEnds += () => CreateAndInitPacks().LogFailure(this);
        await CreateAndInitPacks();
        Repeat(() => FollowSale().LogFailure(this), SaleInterval, SaleInterval);
    }
}
