using System.Text.Json;

namespace Pellorin.Store;

/// <summary>What a store or payment page answers. The names are those of the plugins' JSON; what is missing there is empty.</summary>
public class IABResult
{
    /// <summary>0 is success.</summary>
    public int response { get; init; }

    public string message { get; init; } = "";

    public static T Read<T>(string json) where T : IABResult => JsonSerializer.Deserialize<T>(json)!;
}

/// <summary>The end of a purchase, or of its consumption.</summary>
public sealed class IABPurchaseResult : IABResult
{
    public Purchase data { get; init; } = new();
}

/// <summary>What the player owns and the store sells.</summary>
public sealed class IABInventoryResult : IABResult
{
    public Inventory data { get; init; } = new();
}

public sealed class Inventory
{
    /// <summary>Paid, and not consumed yet.</summary>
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

    public override string ToString() => $"title: {title}, type: {type}, productId: {productId}, price: {price}, description: {description}";
}

public sealed class Purchase
{
    public int purchaseState { get; init; }
    public long purchaseTime { get; init; }
    public string orderId { get; init; } = "";

    /// <summary>The receipt, which the server asks for. Whoever has it can claim the pack: it never goes into the log.</summary>
    public string purchaseToken { get; init; } = "";

    public string developerPayload { get; init; } = "";
    public string packageName { get; init; } = "";

    /// <summary>The key of a <see cref="StorePack"/>.</summary>
    public string productId { get; init; } = "";

    public override string ToString() => $"purchaseState: {purchaseState}, purchaseTime: {purchaseTime}, orderId: {orderId}, "
        + $"purchaseToken: {Hide(purchaseToken)}, developerPayload: {developerPayload}, packageName: {packageName}, productId: {productId}";

    /// <summary>The last four characters, for the log, which may be uploaded.</summary>
    public static string Hide(string secret) => secret.Length > 8 ? "..." + secret[^4..] : "...";
}
