using static Pellorin.Core.AppConfig;

namespace Pellorin.Store;

/// <summary>
/// The one bridge between the game and whatever takes real money. Each road ends in the same events. It outlives reloads, and
/// what it has once got ready stays so.
/// </summary>
public sealed class IAB : MonoSingleton<IAB>
{
    public delegate void InitHandler(IABResult result);

    public delegate void QueryInventoryHandler(IABInventoryResult result);

    public delegate void PurchaseHandler(IABPurchaseResult result);

    public delegate void ConsumeHandler(IABPurchaseResult result);

    /// <summary>What stores answer where they are not installed, too old, or switched off.</summary>
    static readonly int[] unavailable = [2, 3, -1000];

    InitHandler? initializedEvent;
    QueryInventoryHandler? queryInventoryFinished;
    PurchaseHandler? purchaseFinished;
    ConsumeHandler? consumeFinished;

    public event InitHandler? Initialized
    {
        add => Subscribers.AddOnce(ref initializedEvent, value);
        remove => Subscribers.Remove(ref initializedEvent, value);
    }

    public event QueryInventoryHandler? QueryInventoryFinished
    {
        add => Subscribers.AddOnce(ref queryInventoryFinished, value);
        remove => Subscribers.Remove(ref queryInventoryFinished, value);
    }

    public event PurchaseHandler? PurchaseFinished
    {
        add => Subscribers.AddOnce(ref purchaseFinished, value);
        remove => Subscribers.Remove(ref purchaseFinished, value);
    }

    /// <summary>Loses its listeners whenever the store starts, which is after each new level.</summary>
    public event ConsumeHandler? ConsumeFinished
    {
        add => Subscribers.AddOnce(ref consumeFinished, value);
        remove => Subscribers.Remove(ref consumeFinished, value);
    }

    /// <summary>The market can take money.</summary>
    public bool initialized { get; private set; }

    /// <summary>Absent where the connection's market has no store on this machine.</summary>
    IBillingPlugin? Plugin => field ??= AppController.instance!.connection == Connection.local ? new LocalBilling(this) : null;

    static Market Market => AppController.instance!.market;

    /// <param name="market">What takes the money.</param>
    /// <param name="skus">Only the worldwide stores have to know them.</param>
    public void Init(Market market, string[] skus)
    {
        if (market.GetRoad() == PaymentRoad.globalStore)
        {
            GlobalStoreIAPManager.Instance?.init(skus);
            return;
        }
        if (initialized || market == Market.Sibche)
            return;
        if (market.GetRoad() == PaymentRoad.plugin)
        {
            Plugin?.Init(GetBindDataForPellorin(market));
            return;
        }
        Qeltlogger.Log($"Initializing IAB - {market}...");
        BeReady();
    }

    public void QueryInventoryAsync()
    {
        if (Market.GetRoad() == PaymentRoad.plugin)
            Plugin?.QueryInventory();
    }

    public void LaunchPurchaseFlow(string sku, string itemType)
    {
        if (Market.GetRoad() == PaymentRoad.globalStore)
            GlobalStoreIAPManager.Instance?.BuyProductID(sku);
        else
            Plugin?.LaunchPurchase(sku, itemType);
    }

    /// <summary>Hands the player over to the bank, which sends him back with a link.</summary>
    public void CallParsianPaymentGateway(StorePack pack, string token, string expiryTime, int orderId)
    {
        if (AppController.instance!.connection == Connection.local)
            App.Platform.Device.OpenLink(WebViewManager.GetPurchaseUrl(pack)); // the server's page stands in for the bank's
        else
            OnIABPurchaseFinished(new() { response = 1, message = "unity_IAP_purchase_error_PurchasingUnavailable" });
    }

    public void InitializedSuccessfullyCallbackForGlobalStoreIAP() => initialized = true;

    /// <summary>Tells the store that the purchase has arrived. Where no store keeps it, that is answered at once.</summary>
    public void ConsumeAsync(string sku)
    {
        if (Market.GetRoad() == PaymentRoad.plugin && Market != Market.Sibche)
            Plugin?.Consume(sku);
        else
            consumeFinished.Raise(handler => handler(new() { data = new() { productId = sku } }));
    }

    /// <summary>For all that is no plugin. What was paid stays on this device until the server has answered.</summary>
    public void OnIABPurchaseFinished(IABPurchaseResult result)
    {
        if (result.response == 0)
            OpenPayments.Add(result.data);
        purchaseFinished.Raise(handler => handler(result));
    }

    public void RemovePurchaseEventHandlers() => (initializedEvent, purchaseFinished, consumeFinished) = (null, null, null);

    // What the plugin calls, each with an answer in JSON.

    public void OnInit(string json)
    {
        Qeltlogger.Log("IAB:OnInit: " + json);
        var result = IABResult.Read<IABResult>(json);
        if (unavailable.Contains(result.response))
        {
            Qeltlogger.Log($"Cafe Bazaar billing is not available ({result.message}).");
            return;
        }
        initialized = result.response == 0;
        initializedEvent.Raise(handler => handler(result));
    }

    public void OnQueryInventoryFinished(string json)
    {
        var result = IABResult.Read<IABInventoryResult>(json);
        queryInventoryFinished.Raise(handler => handler(result));
    }

    public void OnPurchaseFinished(string json)
    {
        var result = IABResult.Read<IABPurchaseResult>(json);
        purchaseFinished.Raise(handler => handler(result));
    }

    public void OnConsumeFinished(string json)
    {
        var result = IABResult.Read<IABPurchaseResult>(json);
        consumeFinished.Raise(handler => handler(result));
    }

    /// <summary>The store cannot sell here: for the rest of the session the bank does.</summary>
    public void FallBackToParsian()
    {
        AppController.instance!.market = Market.Parsian;
        BeReady();
    }

    void BeReady()
    {
        initialized = true;
        initializedEvent.Raise(handler => handler(new()));
    }

    static AndroidServiceBindData GetBindDataForPellorin(Market market)
    {
        var config = AppController.instance!.appConfig;
        switch (market)
        {
            case Market.Cafebazaar or Market.TelegramCafebazaar:
                return new(config.billing_key_Cafebazaar, "ir.cafebazaar.pardakht.InAppBillingService.BIND", "com.farsitel.bazaar");
            case Market.Myket:
                return new(config.billing_key_Myket, "ir.mservices.market.InAppBillingService.BIND", "ir.mservices.market");
            case Market.CanDo:
                return new(config.billing_key_CanDo, "com.ada.market.service.payment.BIND", "com.ada.market");
            case Market.IA:
                return new(config.billing_key_IA, "ir.tgbs.iranapps.billing.InAppBillingService.BIND", "ir.tgbs.android.iranapp");
            case Market.Aptoide:
                return new(config.billing_key_Aptoide, "cm.aptoide.pt.iab.action.BIND", "cm.aptoide.pt");
            default:
                Qeltlogger.LogWarning($"Market {market} does not have service bind data. Will return empty.");
                return new();
        }
    }
}
