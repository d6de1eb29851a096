namespace Pellorin.Protocol;

/// <summary>The server's reply to several kinds of request. Each kind fills only the fields that it needs.</summary>
public partial class NetworkResultData : Record
{
    [Optional(6)] public partial int Rank { get; set; }
    [Optional(7)] public partial List<string>? Suggestions { get; set; } // Free names, if the requested name is taken.
    [Optional(8)] public partial Dictionary<int, int>? Reward { get; set; } // Resource.Type to amount.
    [Optional(12)] public partial GemPack? PurchasedGemPack { get; set; }
    [Optional(10)] public partial List<OrderData>? Orders { get; set; }
    [Optional(11)] public partial List<PortData>? Ports { get; set; }
    [Optional(13)] public partial InboxMessage? ServerMessage { get; set; }
    [Optional(14)] public partial int ServerTime { get; set; }
    // The items that the player gets back: Resource.Type to amount.
    [Optional(15)] public partial Dictionary<int, int>? UnusedRequirements { get; set; }
    [Optional(16)] public partial InboxMessage? GiftDialogMessage { get; set; } // Shown when the player collects a gift.
    [Optional(17)] public partial int CurrentGemCount { get; set; }
}
