namespace Pellorin.Store;

// The packs that the store sells, and the current sale. The game rules define the packs. The server's JavaScript program adds a list of its
// own, which can contain the same packs, for example with the prices of a sale.
public sealed partial class PurchaseManager
{
    const string Store = "store";

    readonly TaskCompletionSource<bool> packsInitialization = new();
    Dictionary<string, float> bonusItems = [];

    /// <summary>Whether there was a sale when the store's packs were last created.</summary>
    bool packsIncludeSale;

    Events.TimeChangeHandler? specialTimeChange;

    /// <summary>Raised every second during a sale in the store, with the remaining seconds as the offset in the arguments.</summary>
    /// <remarks>Also raised once when the sale ends.</remarks>
    public event Events.TimeChangeHandler? SpecialTimeChange
    {
        add => Subscribers.AddOnce(ref specialTimeChange, value);
        remove => Subscribers.Remove(ref specialTimeChange, value);
    }

    /// <summary>Raised when the store's packs or their prices have changed.</summary>
    public event Action? PacksChanged;

    /// <summary>
    /// The packs that the game rules define: gems for real money, and other items for gems. Null until they are created.
    /// </summary>
    /// <remarks>The list also contains the times of the current sale.</remarks>
    public StorePacks? packs { get; private set; }

    /// <summary>The packs that the server's JavaScript program defines, for example for a sale. Null until they are created.</summary>
    public StorePacks? packs2 { get; private set; }

    public List<StorePack> bundles { get; private set; } = [];

    /// <summary>The keys of the bundles (packs with several types of items) that each player can buy only once.</summary>
    public List<string> singleUseBundlePacksList { get; private set; } = [];

    /// <summary>A task that finishes when the store has created its packs, with the result false if that has failed.</summary>
    /// <remarks>During a visit to another player's city, and in a game without a server, the task never finishes.</remarks>
    public Task<bool> WaitForPacksInitialization => packsInitialization.Task;

    /// <summary>Returns the pack with the given product id, or null if the game does not sell it.</summary>
    public StorePack? Find(string key) =>
        (packs2 ?? []).Concat(packs ?? []).Concat(bundles).FirstOrDefault(pack => pack.key == key);

    /// <summary>Whether the player has already bought the given bundle and cannot buy it again.</summary>
    public bool IsSold(StorePack bundle) => _player.loadedData.PurchasedSingleUseBundles?.Contains(bundle.key) == true;

    /// <summary>Whether the store currently has a sale.</summary>
    public async Task<bool> InSpecialSelling() =>
        packs != null && await IsSaleOn() && _appController.market != AppConfig.Market.Disabled;

    /// <summary>Whether there is currently a sale that makes packs cheaper.</summary>
    /// <remarks>The other type of sale gives more items for the same price.</remarks>
    public async Task<bool> HaveSaleOnPrice() =>
        packs?.Exists(pack => pack.isCheaper) == true && await InSpecialSelling();

    /// <summary>Returns the largest discount or additional amount of items that the store currently offers, in percent.</summary>
    public async Task<float> GetHighestBonusRate() => MathF.Round(100 * (await HaveSaleOnPrice()
        ? packs!.Concat(packs2 ?? []).Max(pack => pack.discount)
        : bonusItems.Values.Append(0).Max()));

    /// <summary>Creates the packs that the store sells, and prepares the payment for them.</summary>
    /// <remarks>
    /// Repeated after each new level of the player, because the game rules may offer other packs then, and when a sale starts or ends.
    /// </remarks>
    async Task CreateAndInitPacks()
    {
        try
        {
            SwitchToProperStore();
            packsIncludeSale = await IsSaleOn();
            await CreatePacks();
            CreateBundles();
            await CreatePacks2();
            if (IsDestroyed)
                return; // The session has ended while the packs were being created.
            storeManager!.InitProperStore([.. packs!.Concat(bundles).Concat(packs2!)
                .Where(pack => pack.type == StorePack.Type.purchase)
                .SelectMany(pack => string.IsNullOrEmpty(pack.originalCostKey) ? (string[])[pack.key] : [pack.key, pack.originalCostKey])]);
            packsInitialization.TrySetResult(true);
            PacksChanged.Raise(handler => handler());
            if (packsIncludeSale)
                StartCountdown(packs!.deadline - TimeManagerCore.UtcNowTimestamp, SpecialSellingCountdownCallback, autoStop: true);
        }
        catch (Exception) when (IsDestroyed)
        {
            // The game rules and the JavaScript program are no longer available, because the session has ended.
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"PurchaseManager: {error}");
            packsInitialization.TrySetResult(false);
        }
    }

    /// <summary>Lets players in the game's home country pay on a web page, because Google Play accepts no payments there.</summary>
    /// <remarks>The time zone of the device shows the country.</remarks>
    static void SwitchToProperStore()
    {
        if (!AppConfig.isMyCountryTimezone())
            return;
        var market = _appController.market;
        _appController.market = market switch
        {
            AppConfig.Market.GooglePlay => AppConfig.Market.GooglePlayZarinPal,
            AppConfig.Market.BrackwynGooglePlay => AppConfig.Market.BrackwynGooglePlayZarinPal,
            _ => market,
        };
        if (_appController.market != market)
            Qeltlogger.Log("PurchaseManager: Market switched to " + _appController.market);
    }

    async Task CreatePacks()
    {
        var (data, now) = (_player.loadedData, TimeManagerCore.UtcNowTimestamp);
        var hasDiscount = data.GlobalDiscountStartTime < now && now < data.GlobalDiscountEndTime && data.GlobalDiscount > 0;
        var question = Question(("globalDiscount", hasDiscount ? data.GlobalDiscount : 0));
        var created = new StorePacks(_scriptEngine.GetVariable("@packs_by_discount", question).AsMap!);
        if (hasDiscount)
            (created.arrivalTime, created.deadline) = (data.GlobalDiscountStartTime, data.GlobalDiscountEndTime);
        else
        {
            created.arrivalTime = (await JsScript.Shop.ShopController.bonusArrivalTimeAsync()).AsInt();
            created.deadline = (await JsScript.Shop.ShopController.bonusDeadlineAsync()).AsInt();
        }
        packs = created;
        if (!packsIncludeSale || await HaveSaleOnPrice())
            return;
        bonusItems = _scriptEngine.GetVariable("@bonusItems", question).AsMap!.Values
            .ToDictionary(item => item.AsMap!["key"].AsString, item => item.AsMap!["value"].AsFloat);
        foreach (var pack in created)
            if (bonusItems.TryGetValue(pack.key, out var bonus))
                pack.outcomes.ForEach(outcome => outcome.bonus = bonus);
    }

    void CreateBundles()
    {
        bundles = [];
        var discount = _scriptEngine.GetVariable("@bundleDiscountForUser", Question()).AsInt;
        // A negative discount means that the store offers no bundles to this player.
        if (discount >= 0)
            bundles = new StorePacks(_scriptEngine.GetVariable("@bundlePacks", Question(
                ("discountAmount", discount),
                ("specialDiscountAmount", _scriptEngine.GetVariable("@specialBundleDiscountForUser", Question()).AsInt))).AsMap!);
        singleUseBundlePacksList = [.. _scriptEngine.GetVariable("@singleUseBundlePacksList", Question()).AsMap!.Values
            .Select(item => item.AsMap!["bundle"].AsString)];
    }

    async Task CreatePacks2()
    {
        try
        {
            packs2 = new(await JsScript.Shop.Packs.getPackSetWithProperDiscountAsync("default"));
            Qeltlogger.LogFormat("PurchaseManager: Packs2: loaded {0} packs: {1}", packs2.Count,
                string.Join(", ", packs2.Select(pack => pack.key)));
        }
        catch (Exception error)
        {
            // The packs from the last successful call stay in the store.
            Qeltlogger.LogError("PurchaseManager: CreatePacks2: " + error);
        }
    }

    void SpecialSellingCountdownCallback(int remaining, int elapsed, int total)
    {
        if (remaining <= 0 && elapsed > 0)
            EndSale().LogFailure(this);
        else
            RaiseSaleTimeChange(remaining);
    }

    /// <summary>Creates the store's packs again if a sale has started.</summary>
    /// <remarks>Must be called regularly, because the game is not notified when a sale starts.</remarks>
    public async Task UpdatePacksForSale()
    {
        if (packs != null && !packsIncludeSale && await IsSaleOn() && !IsDestroyed)
            await CreateAndInitPacks();
    }

    async Task EndSale()
    {
        await CreateAndInitPacks();
        if (!IsDestroyed)
            RaiseSaleTimeChange(0);
    }

    void RaiseSaleTimeChange(int secondsLeft) =>
        specialTimeChange.Raise(handler => handler(_timeManager, new(0, Math.Max(0, secondsLeft))));

    static async Task<bool> IsSaleOn() => (await JsScript.Shop.ShopController.inSpecialSelling()).AsBoolean();

    static ExecutionContext Question(params ReadOnlySpan<(string Name, Variant Value)> arguments) => new(Store, arguments: arguments);
}
