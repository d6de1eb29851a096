namespace Pellorin.Protocol;

/// <summary>The token for a payment through a gateway.</summary>
public partial class GetPurchaseTokenResult : Record
{
    [Required(10)] public partial int Status { get; set; } // 0: a token was issued.
    [Optional(11), Secret] public partial string? Token { get; set; }
    [Optional(12)] public partial string? ExpiresAt { get; set; }
    [Optional(13)] public partial string? Error { get; set; } // The reason for any other status.
    [Optional(14)] public partial int OrderId { get; set; }
}
