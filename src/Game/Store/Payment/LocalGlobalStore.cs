/*
 * Plays the store's part for GlobalStoreIAPManager by passing each step to the local server
 * through LocalBilling. Initialize delivers the products first and then the purchases that the
 * server still lists as open. Buy reports a new purchase or a failure, and Confirm has the server
 * consume it.
 */
using System.Text.Json;
using static Pellorin.Store.GlobalStoreIAPManager;

namespace Pellorin.Store;

/// <summary>Simulates a worldwide app store, such as Google Play, when the game plays against the local server.</summary>
/// <remarks>A dialog asks the player whether to pay.</remarks>
sealed class LocalGlobalStore(GlobalStoreIAPManager listener) : IGlobalStore
{
    public void Initialize(IReadOnlyList<string> productIds) => LocalBilling.Start(async () =>
    {
        // The wait makes Initialize return before the listener is called.
        await Task.Delay(TimeSpan.FromSeconds(0.1), App.Clock);
        // Ids without a known pack are dropped. A cost of 49900 gives the price 4.99.
        var products = productIds.Select(id => (Id: id, Pack: PurchaseManager.instance?.Find(KeyOf(id)))).Where(item => item.Pack != null)
            .Select(item => new GlobalProduct(item.Id, $"${item.Pack!.cost.count / 10000m:n2}", item.Pack.cost.count / 10000m,
                "USD")).ToList();
        listener.OnInitialized(products);
        // If the request fails, open purchases stay unreported until the next Initialize.
        if (await LocalBilling.Ask("billing/owned") is not { } owned)
            return;
        foreach (var purchase in IABResult.Read<IABInventoryResult>(owned).data.purchases)
            if (products.Find(product => KeyOf(product.id) == purchase.productId) is { } product)
                listener.ProcessPurchase(product with { receipt = Write(purchase.purchaseToken) });
    });

    public void Buy(GlobalProduct product) => LocalBilling.AskToPay(KeyOf(product.id), (response, receipt) =>
    {
        // Every response except 0 and Canceled counts as declined, including a failed order
        // request.
        if (response == 0)
            listener.ProcessPurchase(product with { receipt = Write(receipt) });
        else
            listener.OnPurchaseFailed(
                response == LocalBilling.Canceled ? FailureReason.UserCancelled : FailureReason.PaymentDeclined, product);
    });

    public void Confirm(GlobalProduct product) => LocalBilling.Start(() => LocalBilling.Ask("billing/consume", "sku", KeyOf(product.id)));

    /// <summary>
    /// Turns "gp.abc" into the pack key "abc", and leaves other ids unchanged.
    /// </summary>
    static string KeyOf(string id) => id.StartsWith("gp.") ? id[3..] : id;

    static string Write(string receipt) => JsonSerializer.Serialize(new { Store = nameof(AppConfig.Connection.local), Payload = receipt });
}
