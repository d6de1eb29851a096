using System.Net;
using System.Text.RegularExpressions;

namespace Pellorin.Store;

/// <summary>
/// Carries a purchase for real money from its launch until its pack is the player's. The server gives a paid pack to the
/// account, once; what is granted here only shows that without a reload.
/// </summary>
public sealed partial class StoreManager : DravelObject
{
    public const string purchaseDeepLinkUrlPrefix = "pellorin://action/purchase/verify?";

    const string NoPrice = "IRR";

    static bool deepLinkHandlerRegistered;

    /// <summary>As they were when the player chose them: the catalogue is made anew meanwhile, and a sale may end.</summary>
    readonly Dictionary<string, StorePack> launched = [];

    bool hasAskedForOpenPurchases;

    static StoreManager() => App.Starting += () => deepLinkHandlerRegistered = false;

    /// <summary>Of prices that the global store has not written itself.</summary>
    public static string currency => NoPrice;

    /// <summary>The market can take money.</summary>
    public static bool HasProperStoreInitilized => IAB.Instance?.initialized == true;

    /// <summary>A purchase is on its way: the gem counter pulses, and no other one can begin.</summary>
    public static bool IsWaiting
    {
        get => Counter?.waiting == true;
        set => Counter?.waiting = value;
    }

    static GemIndicator? Counter => GUIUtils.GetIndicator(Resource.Type.gem) as GemIndicator;

    static IAB Bridge => IAB.Instance!;

    /// <summary>Gets the market ready. The first start of a session also looks for what was paid and has not arrived.</summary>
    public void InitProperStore(string[] skus)
    {
        Bridge.RemovePurchaseEventHandlers();
        Bridge.Initialized += IAB_InitializedHandler;
        Bridge.PurchaseFinished += IAB_PurchaseFinishedHandler;
        Bridge.ConsumeFinished += IAB_ConsumeFinishedHandler;
        if (HasProperStoreInitilized)
            AskForOpenPurchases();
        Bridge.Init(_appController.market, skus);

        if (deepLinkHandlerRegistered)
            return;
        deepLinkHandlerRegistered = true;
        var pattern = Regex.Escape(purchaseDeepLinkUrlPrefix);
        DeepLinkManager.UnregisterDeepLinkHandler(pattern);
        DeepLinkManager.RegisterDeepLinkHandler(pattern, ParsePurchaseVerifyDeepLink, callRightNowIfMatch: true);
    }

    /// <summary>Asks the player for the money, in the way of this market.</summary>
    public void LaunchPurchaseFlow(string key, StorePack pack)
    {
        launched[key] = pack;
        if (_appController.market.GetRoad() is PaymentRoad.plugin or PaymentRoad.globalStore)
            Bridge.LaunchPurchaseFlow(key, "inapp");
        else
            startNativePayment(pack);
    }

    /// <summary>
    /// Takes the link with which a payment page sends the player back. It proves nothing: the server is asked. A link that is
    /// not whole is an error.
    /// </summary>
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
            AskForOpenPurchases();
    }

    /// <summary>Stores tell what was paid and not consumed; the rest stands on this device.</summary>
    void AskForOpenPurchases()
    {
        if (hasAskedForOpenPurchases)
            return;
        hasAskedForOpenPurchases = true;
        Bridge.QueryInventoryFinished += IAB_QueryInventoryFinishedHandler;
        Bridge.QueryInventoryAsync();
        foreach (var payment in OpenPayments.All)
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
        Qeltlogger.Log($"purchase finished, response {result.response}, message: {result.message}, {result.data}");
        if (result.response != 0)
        {
            IsWaiting = false;
            if (result.message == "")
                Qeltlogger.Log("Purchase not ok. Either user canceled, or an error happened we are not going to notify user about.");
            else
                ShowPurchaseError(result.message);
            return;
        }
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
