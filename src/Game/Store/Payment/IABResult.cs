using System.Text.Json;

namespace Pellorin.Store;

/// <summary>The response of an app store or payment page to a request of the game.</summary>
/// <remarks>The properties have the names that the stores' plugins use in their JSON. Values that are missing there stay empty.</remarks>
public class IABResult
{
    /// <summary>The result code of the app store or payment page. 0 means success.</summary>
    public int response { get; init; }

    public string message { get; init; } = "";

    public static T Read<T>(string json) where T : IABResult => JsonSerializer.Deserialize<T>(json)!;
}

/// <summary>The result of a purchase with real money.</summary>
/// <remarks>Also the result of closing the purchase after the player has received it.</remarks>
public sealed class IABPurchaseResult : IABResult
{
    public Purchase data { get; init; } = new();
}

/// <summary>The response of an app store that lists the player's unfinished purchases and the products on sale.</summary>
public sealed class IABInventoryResult : IABResult
{
    public Inventory data { get; init; } = new();
}

public sealed class Inventory
{
    /// <summary>The purchases that the player has paid for but may not have received yet.</summary>
    public Purchase[] purchases { get; init; } = [];

    public SKUDetails[] skus { get; init; } = [];
}

public sealed class SKUDetails
{
    public string price { get; init; } = "";
    public string title { get; init; } = "";
    public string type { get; init; } = "";
    public string description { get; init; } = "";
    public string productId { get; init; } = "";

    public override string ToString() =>
        $"title: {title}, type: {type}, productId: {productId}, price: {price}, description: {description}";
}

public sealed class Purchase
{
    public int purchaseState { get; init; }
    public long purchaseTime { get; init; }
    public string orderId { get; init; } = "";

    /// <summary>The secret receipt of the purchase, with which the server verifies the payment.</summary>
    /// <remarks>The receipt is enough to claim the purchased pack, so it must never appear in a log.</remarks>
    public string purchaseToken { get; init; } = "";

    public string developerPayload { get; init; } = "";
    public string packageName { get; init; } = "";

    /// <summary>The key of the purchased pack, as in <see cref="StorePack.key"/>.</summary>
    public string productId { get; init; } = "";

    public override string ToString() => $"purchaseState: {purchaseState}, purchaseTime: {purchaseTime}, orderId: {orderId}, "
        + $"purchaseToken: {Hide(purchaseToken)}, developerPayload: {developerPayload}, packageName: {packageName}, productId: {productId}";

    /// <summary>Returns only the last four characters of a secret, for use in the log.</summary>
    /// <remarks>Logs may be uploaded, so they must not contain the whole secret.</remarks>
    public static string Hide(string secret) => secret.Length > 8 ? "..." + secret[^4..] : "...";
}
