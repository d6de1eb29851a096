using System.Text.Json;

namespace Pellorin.Store;

/// <summary>Saves payments on this device until the server has verified them.</summary>
/// <remarks>
/// Payments through the plugin of an app store are not saved, because the store reports them again. All others must survive a reload and
/// the end of the game.
/// </remarks>
static class UnverifiedPayments
{
    const string Key = "open_payments";

    /// <summary>The largest number of unverified payments that are saved on this device.</summary>
    /// <remarks>Without a limit, links that only look like payments could fill the storage.</remarks>
    const int Most = 20;

    public static List<Purchase> All => App.Preferences.GetText(Key, "") is { Length: > 0 } text
        ? JsonSerializer.Deserialize<List<Purchase>>(text)!
        : [];

    public static void Add(Purchase payment) => Save([.. Without(payment.purchaseToken, payment.productId), payment]);

    public static void Remove(string receipt, string sku)
    {
        var others = Without(receipt, sku);
        if (others.Count < All.Count)
            Save(others);
    }

    /// <summary>Returns the saved payments except the payment with the given receipt and pack key.</summary>
    /// <remarks>
    /// A payment is identified by its receipt and its pack. A forged link may contain the same receipt with another pack, and must not
    /// replace the real payment.
    /// </remarks>
    static List<Purchase> Without(string receipt, string sku) =>
        All.FindAll(payment => (payment.purchaseToken, payment.productId) != (receipt, sku));

    static void Save(List<Purchase> payments) => App.Preferences.SetText(Key, JsonSerializer.Serialize(payments.TakeLast(Most)));
}
