namespace Pellorin.Protocol;

/// <summary>The general reply: each request has fields of its own in it.</summary>
public partial class NetworkResultData : Record
{
    [Optional(6)] public partial int Rank { get; set; }
    [Optional(7)] public partial List<string>? Suggestions { get; set; } // Free names, for a name that is taken.
    [Optional(8)] public partial Dictionary<int, int>? Reward { get; set; } // Resource.Type to count.
    [Optional(12)] public partial GemPack? PurchasedGemPack { get; set; }
    [Optional(10)] public partial List<OrderData>? Orders { get; set; }
    [Optional(11)] public partial List<PortData>? Ports { get; set; }
    [Optional(13)] public partial InboxMessage? ServerMessage { get; set; }
    [Optional(14)] public partial int ServerTime { get; set; }
    // Items given back: Resource.Type to count.
    [Optional(15)] public partial Dictionary<int, int>? UnusedRequirements { get; set; }
    [Optional(16)] public partial InboxMessage? GiftDialogMessage { get; set; } // Shown with a collected gift.
    [Optional(17)] public partial int CurrentGemCount { get; set; }
}
