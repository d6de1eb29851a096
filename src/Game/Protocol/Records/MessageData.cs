namespace Pellorin.Protocol;

/// <summary>An outdated form of a chat message, which clients no longer send.</summary>
public partial class MessageData : LegacyRecord
{
    [Required(820)] public partial string PlayrName { get; set; } // The server's interface has this misspelling.
    [Required(821)] public partial string Message { get; set; }
    [Required(822)] public partial int Timestamp { get; set; }
    [Optional(823)] public partial Dictionary<string, int>? Donation { get; set; } // Maps the name of each item to its amount.
}
