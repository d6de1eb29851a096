namespace Pellorin.Protocol;

/// <summary>The server's response to a request for a payment token, which the player needs to pay on a web page.</summary>
public partial class GetPurchaseTokenResult : Record
{
    [Required(10)] public partial int Status { get; set; } // 0 if the response contains a payment token.
    [Optional(11), Secret] public partial string? Token { get; set; }
    [Optional(12)] public partial string? ExpiresAt { get; set; }
    [Optional(13)] public partial string? Error { get; set; } // Why the response contains no payment token.
    [Optional(14)] public partial int OrderId { get; set; }
}
