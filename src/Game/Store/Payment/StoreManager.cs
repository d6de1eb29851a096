using System.Net;
using System.Text.RegularExpressions;

namespace Pellorin.Store;

/// <summary>Carries out purchases with real money, from the payment until the player has received the pack.</summary>
/// <remarks>
/// The server adds each paid pack to the account once. The game adds the items as well, only so that the player sees them without a reload.
/// </remarks>
public sealed partial class StoreManager : DravelObject
{
    public const string purchaseDeepLinkUrlPrefix = "pellorin://action/purchase/verify?";

    const string DefaultCurrency = "IRR";

    static bool deepLinkHandlerRegistered;

    /// <summary>The packs that the player has started to buy in this session, by their key.</summary>
    /// <remarks>
    /// They contain the items and prices of that moment. The store may create its packs again during the payment, for example because a
    /// sale ends.
    /// </remarks>
    readonly Dictionary<string, StorePack> launched = [];

    bool hasAskedForOpenPurchases;

    static StoreManager() => App.Starting += () => deepLinkHandlerRegistered = false;

    /// <summary>The currency that is shown beside prices in a worldwide app store that has not returned its own prices.</summary>
    public static string currency => DefaultCurrency;

    /// <summary>Whether a payment provider is ready to take real money from the player.</summary>
    public static bool HasProperStoreInitilized => IAB.Instance?.initialized == true;

    /// <summary>Whether a purchase with real money is in progress, so that the player cannot start another purchase.</summary>
    /// <remarks>The gem counter pulses during the purchase.</remarks>
    public static bool IsWaiting
    {
        get => Counter?.waiting == true;
        set => Counter?.waiting = value;
    }

    static GemIndicator? Counter => GUIUtils.GetIndicator(Resource.Type.gem) as GemIndicator;

    static IAB Bridge => IAB.Instance!;

    /// <summary>Prepares the payment provider, so that the player can buy the packs with the given keys.</summary>
    /// <remarks>In each session the first call also looks for purchases that were paid, but not delivered to the player.</remarks>
    public void InitProperStore(string[] skus)
    {
        Bridge.RemovePurchaseEventHandlers();
        Bridge.Initialized += IAB_InitializedHandler;
        Bridge.PurchaseFinished += IAB_PurchaseFinishedHandler;
        Bridge.ConsumeFinished += IAB_ConsumeFinishedHandler;
        if (HasProperStoreInitilized)
            VerifyOpenPurchases();
        Bridge.Init(_appController.market, skus);

        if (deepLinkHandlerRegistered)
            return;
        deepLinkHandlerRegistered = true;
        Qeltlogger.Log("Registering deep link handler for PurchaseVerifyDeepLink...");
        var pattern = Regex.Escape(purchaseDeepLinkUrlPrefix);
        DeepLinkManager.UnregisterDeepLinkHandler(pattern);
        DeepLinkManager.RegisterDeepLinkHandler(pattern, ParsePurchaseVerifyDeepLink, callRightNowIfMatch: true);
    }

    /// <summary>
    /// Asks the player to pay for a pack with real money, in the way that the current market (such as Google Play) requires.
    /// </summary>
    public void LaunchPurchaseFlow(string key, StorePack pack)
    {
        launched[key] = pack;
        if (_appController.market.GetPaymentMethod() is PaymentMethod.plugin or PaymentMethod.globalStore)
            Bridge.LaunchPurchaseFlow(key, "inapp");
        else
            startNativePayment(pack);
    }

    /// <summary>Reads the result of a payment from the link with which the payment page returns the player to the game.</summary>
    /// <remarks>The link does not prove a payment, so the server is asked. An incomplete link causes an exception.</remarks>
    public static void ParsePurchaseVerifyDeepLink(string value)
    {
        if (!value.StartsWith(purchaseDeepLinkUrlPrefix, StringComparison.Ordinal))
            return;
        var pairs = value[purchaseDeepLinkUrlPrefix.Length..].Split('&').Select(pair => pair.Split('='))
            .ToDictionary(pair => WebUtility.UrlDecode(pair[0]), pair => WebUtility.UrlDecode(pair[1]));
        Bridge.OnIABPurchaseFinished(new()
        {
            message = pairs["message"],
            response = int.Parse(pairs["response"]),
            data = new() { purchaseToken = pairs["token"], productId = pairs["productId"] },
        });
    }

    protected override void OnDestroyed()
    {
        if (IAB.Instance is not { } bridge)
            return;
        bridge.Initialized -= IAB_InitializedHandler;
        bridge.QueryInventoryFinished -= IAB_QueryInventoryFinishedHandler;
        bridge.PurchaseFinished -= IAB_PurchaseFinishedHandler;
        bridge.ConsumeFinished -= IAB_ConsumeFinishedHandler;
    }

    void IAB_InitializedHandler(IABResult result)
    {
        Qeltlogger.Log($"{result.response} IAB_Initialized");
        if (result.response == 0)
            VerifyOpenPurchases();
    }

    /// <summary>Looks for packs that the player has paid for but not received, and asks the server to verify the payments.</summary>
    /// <remarks>App stores report such purchases themselves. Other payments are saved on this device.</remarks>
    void VerifyOpenPurchases()
    {
        if (hasAskedForOpenPurchases)
            return;
        hasAskedForOpenPurchases = true;
        Bridge.QueryInventoryFinished += IAB_QueryInventoryFinishedHandler;
        Bridge.QueryInventoryAsync();
        foreach (var payment in UnverifiedPayments.All)
            Verify(payment.purchaseToken, payment.productId, _appController.market.ToString());
    }

    void IAB_QueryInventoryFinishedHandler(IABInventoryResult result)
    {
        Bridge.QueryInventoryFinished -= IAB_QueryInventoryFinishedHandler;
        if (result.response != 0)
        {
            Qeltlogger.Log("purchase_error: " + result.message);
            return;
        }
        foreach (var purchase in result.data.purchases)
            Verify(purchase.purchaseToken, purchase.productId, _appController.market.ToString());
        foreach (var sku in result.data.skus)
            Qeltlogger.Log(sku.description);
    }

    void IAB_PurchaseFinishedHandler(IABPurchaseResult result)
    {
        Qeltlogger.Log($"purchase finished, result message: {result.message}, result response is: {result.response}");
        Qeltlogger.Log($"{result.response} IAB_PurchaseFinished -> {result.data}");
        if (result.response != 0)
        {
            IsWaiting = false;
            if (result.message == "")
                Qeltlogger.Log("Purchase not ok. Either user canceled, or an error happened we are not going to notify user about.");
            else
            {
                Qeltlogger.Log("Purchase not ok. Going to show corresponding error message.");
                ShowPurchaseError(result.message);
            }
            return;
        }
        Qeltlogger.Log("Purchase ok. Going for verify.");
        AnalyticController.Instance.LogEvent("OnPurchaseResultUnverified");
        var sku = result.data.productId;
        var bought = _player.loadedData.PurchasedSingleUseBundles ??= [];
        if (_purchaseManager.singleUseBundlePacksList.Contains(sku) && !bought.Contains(sku))
            bought.Add(sku);
        if (Verify(result.data.purchaseToken, sku, _appController.market.ToString()))
            _popupManager.Add(PopupManager.PopupType.waiting, new Dictionary<string, object> { ["message"] = "receiving_information" });
    }

    void ShowPurchaseError(string message)
    {
        var isCanceled = message.Contains("parsian payment failed with error 201", StringComparison.OrdinalIgnoreCase)
            || message.Contains("User canceled");
        var buttons = new List<string> { "popup_purchase_verification_failed_button" };
        if (message.Contains("Vitrin"))
            buttons.Add("install_vitrin_button");
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.confirmList, new Dictionary<string, object>
        {
            ["title"] = isCanceled ? "purchase_canceled" : "purchase_error",
            ["message"] = isCanceled ? "unity_IAP_purchase_error_UserCancelled" : message,
            ["buttons"] = buttons,
        });
        popup.cancelButton?.SceneObject.Active = false;
        popup.OnAccept += (_, args) =>
        {
            if (args.payload!["selectedIndex"] is 1)
                GUIUtils.OpenURL(_appController.appConfig.vitrin);
        };
    }
}
