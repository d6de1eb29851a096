namespace Pellorin.Protocol;

/// <summary>An outdated form of a chat message, which no client sends any more.</summary>
public partial class MessageData : LegacyRecord
{
    [Required(820)] public partial string PlayrName { get; set; } // The server's interface has this misspelling.
    [Required(821)] public partial string Message { get; set; }
    [Required(822)] public partial int Timestamp { get; set; }
    [Optional(823)] public partial Dictionary<string, int>? Donation { get; set; } // The name of an item to its amount.
}
