namespace Pellorin.Store;

// What is sold, and the sale that runs. The rules make most packs, the script program the rest.
public sealed partial class PurchaseManager
{
    const string Store = "store";

    readonly TaskCompletionSource<bool> packsInitialization = new();
    Dictionary<string, float> bonusItems = [];

    /// <summary>There was a sale when the packs were made.</summary>
    bool isMadeForSale;

    Events.TimeChangeHandler? specialTimeChange;

    /// <summary>Once a second while a sale runs, and once at its end. The offset is what is left of it, in seconds.</summary>
    public event Events.TimeChangeHandler? SpecialTimeChange
    {
        add => Subscribers.AddOnce(ref specialTimeChange, value);
        remove => Subscribers.Remove(ref specialTimeChange, value);
    }

    /// <summary>The packs are others, or have other prices.</summary>
    public event Action? PacksChanged;

    /// <summary>Packs for gems and exchanges, with the times of the running sale. Null until they are there.</summary>
    public StorePacks? packs { get; private set; }

    /// <summary>The script program's own list.</summary>
    public StorePacks? packs2 { get; private set; }

    public List<StorePack> bundles { get; private set; } = [];

    /// <summary>The keys of bundles that a player can buy once.</summary>
    public List<string> singleUseBundlePacksList { get; private set; } = [];

    /// <summary>The store knows its packs, or false: it has failed to load them. On a visit this never ends.</summary>
    public Task<bool> WaitForPacksInitialization => packsInitialization.Task;

    /// <summary>The pack that stores know by this key.</summary>
    public StorePack? Find(string key) =>
        (packs2 ?? []).Concat(packs ?? []).Concat(bundles).FirstOrDefault(pack => pack.key == key);

    /// <summary>Whether a sale runs.</summary>
    public async Task<bool> InSpecialSelling() =>
        packs != null && await IsSaleOn() && _appController.market != AppConfig.Market.Disabled;

    /// <summary>Whether a sale runs that makes packs cheaper; the other kind gives more for the same price.</summary>
    public async Task<bool> HaveSaleOnPrice() =>
        packs?.Exists(pack => pack.originalCost is { } old && old.count != pack.cost.count) == true && await InSpecialSelling();

    /// <summary>The most that a pack gives on top, or costs less, in percent.</summary>
    public async Task<float> GetHighestBonusRate() => MathF.Round(100 * (await HaveSaleOnPrice()
        ? packs!.Concat(packs2 ?? []).Max(pack => pack.discount)
        : bonusItems.Values.Append(0).Max()));

    /// <summary>Done anew after each new level, since prices and bundles depend on the player, and when a sale begins or ends.</summary>
    async Task CreateAndInitPacks()
    {
        try
        {
            SwitchToProperStore();
            isMadeForSale = await IsSaleOn();
            await CreatePacks();
            CreateBundles();
            await CreatePacks2();
            if (IsDestroyed)
                return; // the session has ended meanwhile
            storeManager!.InitProperStore([.. packs!.Concat(bundles).Concat(packs2!)
                .Where(pack => pack.type == StorePack.Type.purchase)
                .SelectMany(pack => string.IsNullOrEmpty(pack.originalCostKey) ? (string[])[pack.key] : [pack.key, pack.originalCostKey])]);
            packsInitialization.TrySetResult(true);
            PacksChanged.Raise(handler => handler());
            if (isMadeForSale)
                StartCountdown(packs!.deadline - TimeManagerCore.UtcNowTimestamp, SpecialSellingCountdownCallback, autoStop: true);
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"PurchaseManager: {error}");
            packsInitialization.TrySetResult(false);
        }
    }

    /// <summary>At home the worldwide stores cannot be paid: players there pay on a web page.</summary>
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
        if (!isMadeForSale || await HaveSaleOnPrice())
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
        if (discount >= 0) // less: this player is offered none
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
            Qeltlogger.LogFormat("PurchaseManager: Packs2: loaded {0} packs: {1}", packs2.Count, string.Join(", ", packs2.Select(pack => pack.key)));
        }
        catch (Exception error)
        {
            Qeltlogger.LogError("PurchaseManager: CreatePacks2: " + error); // the last ones stay
        }
    }

    void SpecialSellingCountdownCallback(int remaining, int elapsed, int total)
    {
        if (remaining <= 0 && elapsed > 0)
            EndSale().LogFailure(this);
        else
            TellSaleTime(remaining);
    }

    /// <summary>Makes the packs for a sale that has begun: the script program alone knows when one does.</summary>
    public async Task FollowSale()
    {
        if (packs != null && !isMadeForSale && await IsSaleOn() && !IsDestroyed)
            await CreateAndInitPacks();
    }

    async Task EndSale()
    {
        await CreateAndInitPacks();
        if (!IsDestroyed)
            TellSaleTime(0);
    }

    void TellSaleTime(int secondsLeft) =>
        specialTimeChange.Raise(handler => handler(_timeManager, new(0, Math.Max(0, secondsLeft))));

    static async Task<bool> IsSaleOn() => (await JsScript.Shop.ShopController.inSpecialSelling()).AsBoolean();

    static ExecutionContext Question(params ReadOnlySpan<(string Name, int Value)> arguments)
    {
        var question = new ExecutionContext(Store);
        foreach (var (name, value) in arguments)
            question.Arguments[name] = new(value);
        return question;
    }
}
