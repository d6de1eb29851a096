using System.Text.Json;

namespace Pellorin.Store;

/// <summary>Carries out purchases in the worldwide app stores: Google Play, the App Store and the Microsoft Store.</summary>
/// <remarks>A purchase stays open at the store until the game server has verified it. This object is kept when the game reloads.</remarks>
public sealed class GlobalStoreIAPManager : MonoSingleton<GlobalStoreIAPManager>
{
    /// <summary>The reasons why a purchase in an app store can fail.</summary>
    /// <remarks>The player sees a message for each reason, except for a duplicate transaction.</remarks>
    public enum FailureReason
    {
        PurchasingUnavailable,
        ExistingPurchasePending,
        ProductUnavailable,
        SignatureInvalid,
        UserCancelled,
        PaymentDeclined,
        DuplicateTransaction,
        Unknown,
    }

    const int Failed = 4004;

    Dictionary<string, GlobalProduct> products = [];
    GlobalProduct? pendingProduct;

    /// <summary>The client of the worldwide app store, such as Google Play. Null if this device has no such store.</summary>
    IGlobalStore? Store => field ??= AppController.instance!.connection == AppConfig.Connection.local ? new LocalGlobalStore(this) : null;

    static string skuPrefix => AppController.instance!.market == AppConfig.Market.GooglePlay ? "gp." : "";

    /// <summary>Starts the app store's purchasing service for the packs with the given keys.</summary>
    /// <remarks>Each call starts the service again. The service then also reports the purchases that are still open.</remarks>
    public void init(string[] consumableProductIDs)
    {
        products = [];
        Store?.Initialize([.. consumableProductIDs.Where(id => id != "").Distinct().Select(id => skuPrefix + id)]);
    }

    public void OnInitialized(IEnumerable<GlobalProduct> available)
    {
        Qeltlogger.Log("OnInitialized: PASS");
        products = available.ToDictionary(product => product.id);
        IAB.Instance?.InitializedSuccessfullyCallbackForGlobalStoreIAP();
    }

    /// <summary>Starts the purchase of the pack with the given key in the app store.</summary>
    public void BuyProductID(string productId)
    {
        if (pendingProduct != null)
            OnPurchaseFailed(FailureReason.ExistingPurchasePending);
        else if (Find(productId) is { } product)
        {
            Qeltlogger.Log($"Purchasing product asychronously: '{product.id}'");
            Store!.Buy(product);
        }
        else
        {
            OnPurchaseFailed(FailureReason.PurchasingUnavailable);
            Qeltlogger.Log("BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase");
        }
    }

    public void ProcessPurchase(GlobalProduct product)
    {
        Qeltlogger.Log($"ProcessPurchase: PASS. Product: '{product.id}'");
        var receipt = ReadToken(product.receipt);
        if (receipt == "")
        {
            // The receipt cannot be read. The purchase stays open at the app store, which reports it again after the next start.
            OnPurchaseFailed(FailureReason.SignatureInvalid, product);
            return;
        }
        pendingProduct = product;
        var id = product.id.StartsWith(skuPrefix, StringComparison.Ordinal) ? product.id[skuPrefix.Length..] : product.id;
        IAB.Instance?.OnIABPurchaseFinished(new() { data = new() { productId = id, purchaseToken = receipt } });
        Qeltlogger.Log("Purchase Processing Complete");
    }

    public void OnPurchaseFailed(FailureReason reason, GlobalProduct? product = null)
    {
        Qeltlogger.LogWarning($"OnPurchaseFailed: FAIL. Product: '{product?.id}', PurchaseFailureReason: {reason}");
        IAB.Instance?.OnIABPurchaseFinished(new()
        {
            response = Failed,
            message = reason == FailureReason.DuplicateTransaction ? "" : "unity_IAP_purchase_error_" + reason,
        });
    }

    /// <summary>Closes the current purchase at the app store after the game server has checked it.</summary>
    public void ConfirmPendingPurchase()
    {
        if (pendingProduct is not { } product)
            return;
        pendingProduct = null;
        Store?.Confirm(product);
        Qeltlogger.Log("Pending Purchase is confirmed");
    }

    /// <summary>
    /// Returns the price of a pack as the app store formats it for the player, or an empty string if the price is unknown.
    /// </summary>
    /// <remarks>The price is unknown if the store is not ready or does not know the pack.</remarks>
    public string GetProductLocalizedPrice(string? productID) => Find(productID)?.localizedPriceString ?? "";

    public (decimal Price, string Currency) GetProductPrice(string productID) =>
        Find(productID) is { } product ? (product.localizedPrice, product.isoCurrencyCode) : (0, "");

    GlobalProduct? Find(string? key) => products.GetValueOrDefault(skuPrefix + key);

    /// <summary>Returns the token that proves a purchase, or an empty string if the app store's receipt cannot be read.</summary>
    /// <remarks>On Android the receipt is JSON that contains JSON as text, which again contains JSON as text.</remarks>
    static string ReadToken(string? receipt)
    {
        try
        {
            var payload = Read(receipt, "Payload");
            return App.Platform.Device.SystemName.Contains("Android") ? Read(Read(payload, "json"), "purchaseToken") : payload;
        }
        catch (Exception error) when (error is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            Qeltlogger.LogWarning("The store's receipt cannot be read.");
            return "";
        }
    }

    static string Read(string? json, string name)
    {
        using var document = JsonDocument.Parse(json ?? "");
        return document.RootElement.GetProperty(name).GetString() ?? "";
    }
}
