using static Pellorin.Core.AppConfig;

namespace Pellorin.Store;

/// <summary>Connects the game with app stores, banks and other payment providers that take the player's real money.</summary>
/// <remarks>
/// The name stands for in-app billing. All types of payment end in the same events. This object is kept when the game reloads, and a
/// provider that is ready stays ready.
/// </remarks>
public sealed class IAB : MonoSingleton<IAB>
{
    public delegate void InitHandler(IABResult result);

    public delegate void QueryInventoryHandler(IABInventoryResult result);

    public delegate void PurchaseHandler(IABPurchaseResult result);

    public delegate void ConsumeHandler(IABPurchaseResult result);

    /// <summary>The response codes of app stores that are not installed, too old, or switched off.</summary>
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

    /// <summary>Raised when a purchase with real money is closed, after the player has received the pack.</summary>
    /// <remarks>The event loses its handlers whenever the payment provider is prepared again, such as after a new level.</remarks>
    public event ConsumeHandler? ConsumeFinished
    {
        add => Subscribers.AddOnce(ref consumeFinished, value);
        remove => Subscribers.Remove(ref consumeFinished, value);
    }

    /// <summary>Whether a payment provider is ready to take real money from the player.</summary>
    public bool initialized { get; private set; }

    /// <summary>The client of the app store on this device, or null if there is no such store.</summary>
    IBillingPlugin? Plugin => field ??= AppController.instance!.connection == Connection.local ? new LocalBilling(this) : null;

    static Market Market => AppController.instance!.market;

    /// <summary>Prepares the payment provider of the given market (such as Google Play), so that the player can buy packs.</summary>
    /// <param name="skus">The keys of the packs. Only the worldwide app stores need them.</param>
    public void Init(Market market, string[] skus)
    {
        if (market.GetPaymentMethod() == PaymentMethod.globalStore)
        {
            GlobalStoreIAPManager.Instance?.init(skus);
            return;
        }
        if (initialized || market == Market.Sibche)
            return;
        if (market.GetPaymentMethod() == PaymentMethod.plugin)
        {
            Plugin?.Init(GetBindDataForPellorin(market));
            return;
        }
        Qeltlogger.Log($"Initializing IAB - {market}...");
        SetInitialized();
    }

    public void QueryInventoryAsync()
    {
        Qeltlogger.Log("IAB:QueryInventoryAsync Called");
        if (Market.GetPaymentMethod() == PaymentMethod.plugin)
            Plugin?.QueryInventory();
    }

    public void LaunchPurchaseFlow(string sku, string itemType)
    {
        if (Market.GetPaymentMethod() == PaymentMethod.globalStore)
            GlobalStoreIAPManager.Instance?.BuyProductID(sku);
        else
            Plugin?.LaunchPurchase(sku, itemType);
    }

    /// <summary>Opens the page on which the player pays for a pack through the Parsian bank.</summary>
    /// <remarks>
    /// Only the local server offers this page. With every other server, the purchase fails with the message that purchasing is unavailable.
    /// </remarks>
    public void CallParsianPaymentGateway(StorePack pack, string token, string expiryTime, int orderId)
    {
        if (AppController.instance!.connection == Connection.local)
            // The payment page of the local server replaces the bank's page.
            App.Platform.Device.OpenLink(WebViewManager.GetPurchaseUrl(pack));
        else
            OnIABPurchaseFinished(new() { response = 1, message = "unity_IAP_purchase_error_PurchasingUnavailable" });
    }

    public void InitializedSuccessfullyCallbackForGlobalStoreIAP() => initialized = true;

    /// <summary>Notifies the app store that the player has received a pack, so that the store closes the purchase.</summary>
    /// <remarks>Only app stores with a plugin are notified. All other purchases are closed at once.</remarks>
    public void ConsumeAsync(string sku)
    {
        if (Market.GetPaymentMethod() == PaymentMethod.plugin && Market != Market.Sibche)
            Plugin?.Consume(sku);
        else
            consumeFinished.Raise(handler => handler(new() { data = new() { productId = sku } }));
    }

    /// <summary>
    /// Receives the result of a payment on a web page or in a worldwide app store, and raises <see cref="PurchaseFinished"/>.
    /// </summary>
    /// <remarks>A successful payment stays saved on this device until the server has verified it.</remarks>
    public void OnIABPurchaseFinished(IABPurchaseResult result)
    {
        if (result.response == 0)
            UnverifiedPayments.Add(result.data);
        purchaseFinished.Raise(handler => handler(result));
    }

    public void RemovePurchaseEventHandlers() => (initializedEvent, purchaseFinished, consumeFinished) = (null, null, null);

    // The plugin of the app store calls the following four methods. Each method receives the store's response as JSON.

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

    /// <summary>
    /// Switches to payments through the Parsian bank for the rest of the session, because the app store cannot sell anything on this
    /// device.
    /// </summary>
    /// <remarks>Nothing in the game uses this method.</remarks>
    public void FallBackToParsian()
    {
        AppController.instance!.market = Market.Parsian;
        SetInitialized();
    }

    void SetInitialized()
    {
        initialized = true;
        initializedEvent.Raise(handler => handler(new()));
    }

    static AndroidServiceBindData GetBindDataForPellorin(Market market)
    {
        Qeltlogger.Log($"GetBindData called for market {market}");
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
