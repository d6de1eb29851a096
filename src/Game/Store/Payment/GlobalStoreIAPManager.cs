using System.Text.Json;

namespace Pellorin.Store;

/// <summary>
/// Google Play, the App Store and the Microsoft Store. A purchase stays open there until the game server has answered. Like
/// the bridge, it outlives reloads.
/// </summary>
public sealed class GlobalStoreIAPManager : MonoSingleton<GlobalStoreIAPManager>
{
    /// <summary>Why a purchase failed. Each has a text of its own; only the player's second tap needs none.</summary>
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

    /// <summary>Absent where the connection's market has no such store on this machine.</summary>
    IGlobalStore? Store => field ??= AppController.instance!.connection == AppConfig.Connection.local ? new LocalGlobalStore(this) : null;

    static string skuPrefix => AppController.instance!.market == AppConfig.Market.GooglePlay ? "gp." : "";

    /// <summary>Starts the service anew, which also brings what is still open.</summary>
    public void init(string[] consumableProductIDs)
    {
        products = [];
        Store?.Initialize([.. consumableProductIDs.Where(id => id != "").Distinct().Select(id => skuPrefix + id)]);
    }

    public void OnInitialized(IEnumerable<GlobalProduct> available)
    {
        products = available.ToDictionary(product => product.id);
        IAB.Instance?.InitializedSuccessfullyCallbackForGlobalStoreIAP();
    }

    /// <param name="productId">The key of a pack.</param>
    public void BuyProductID(string productId)
    {
        if (pendingProduct != null)
            OnPurchaseFailed(FailureReason.ExistingPurchasePending);
        else if (Find(productId) is { } product)
            Store!.Buy(product);
        else
            OnPurchaseFailed(FailureReason.PurchasingUnavailable);
    }

    public void ProcessPurchase(GlobalProduct product)
    {
        var receipt = ReadToken(product.receipt);
        if (receipt == "")
        {
            OnPurchaseFailed(FailureReason.SignatureInvalid); // it stays open at the store, which reports it again
            return;
        }
        pendingProduct = product;
        var id = product.id.StartsWith(skuPrefix, StringComparison.Ordinal) ? product.id[skuPrefix.Length..] : product.id;
        IAB.Instance?.OnIABPurchaseFinished(new() { data = new() { productId = id, purchaseToken = receipt } });
    }

    public void OnPurchaseFailed(FailureReason reason)
    {
        Qeltlogger.LogWarning($"OnPurchaseFailed: FAIL. PurchaseFailureReason: {reason}");
        IAB.Instance?.OnIABPurchaseFinished(new()
        {
            response = Failed,
            message = reason == FailureReason.DuplicateTransaction ? "" : "unity_IAP_purchase_error_" + reason,
        });
    }

    public void ConfirmPendingPurchase()
    {
        if (pendingProduct is not { } product)
            return;
        pendingProduct = null;
        Store?.Confirm(product);
    }

    /// <summary>"" while the store is not ready, and for what it does not know.</summary>
    public string GetProductLocalizedPrice(string? productID) => Find(productID)?.localizedPriceString ?? "";

    public (decimal Price, string Currency) GetProductPrice(string productID) =>
        Find(productID) is { } product ? (product.localizedPrice, product.isoCurrencyCode) : (0, "");

    GlobalProduct? Find(string? key) => products.GetValueOrDefault(skuPrefix + key);

    /// <summary>On Android the store's own receipt is JSON in JSON in JSON.</summary>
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
