using System.Text.Json;
using Pellorin.Engine;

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

    public static void Add(Purchase payment) => Save([.. Without(payment.purchaseToken), payment]);

    public static void Remove(string receipt)
    {
        if (All.Exists(payment => payment.purchaseToken == receipt))
            Save(Without(receipt));
    }

    static List<Purchase> Without(string receipt) => All.FindAll(payment => payment.purchaseToken != receipt);

    static void Save(List<Purchase> payments) => App.Preferences.SetText(Key, JsonSerializer.Serialize(payments.TakeLast(Most)));
}
