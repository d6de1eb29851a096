using System.Text.Json;

namespace Pellorin.Store;

/// <summary>
/// What was paid outside of a store, which nobody else remembers: it stays on this device until the server has answered, over
/// reloads and the end of the program.
/// </summary>
static class OpenPayments
{
    const string Key = "open_payments";

    /// <summary>Links that are no payments must not fill the device.</summary>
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

    /// <summary>A forged link may name the same receipt with another pack: it must not take the place of the true one.</summary>
    static List<Purchase> Without(string receipt, string sku) =>
        All.FindAll(payment => (payment.purchaseToken, payment.productId) != (receipt, sku));

    static void Save(List<Purchase> payments) => App.Preferences.SetText(Key, JsonSerializer.Serialize(payments.TakeLast(Most)));
}
