namespace Pellorin.Protocol;

/// <summary>The server's response to many types of request, each of which uses only some of the fields.</summary>
public partial class NetworkResultData : Record
{
    [Optional(6)] public partial int Rank { get; set; }
    [Optional(7)] public partial List<string>? Suggestions { get; set; } // Available names, if the requested name is taken.
    [Optional(8)] public partial Dictionary<int, int>? Reward { get; set; } // Maps each Resource.Type to its amount.
    [Optional(12)] public partial GemPack? PurchasedGemPack { get; set; }
    [Optional(10)] public partial List<OrderData>? Orders { get; set; }
    [Optional(11)] public partial List<PortData>? Ports { get; set; }
    [Optional(13)] public partial InboxMessage? ServerMessage { get; set; }
    [Optional(14)] public partial int ServerTime { get; set; }
    // The items that the server gives back to the player: maps each Resource.Type to its amount.
    [Optional(15)] public partial Dictionary<int, int>? UnusedRequirements { get; set; }
    [Optional(16)] public partial InboxMessage? GiftDialogMessage { get; set; } // Shown when the player collects a gift.
    [Optional(17)] public partial int CurrentGemCount { get; set; }
}
