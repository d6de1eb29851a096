namespace Pellorin.Protocol;

/// <summary>The older form of a chat message, which nobody sends any more.</summary>
public partial class MessageData : TerseRecord
{
    [Required(820)] public partial string PlayrName { get; set; } // Misspelled in the interface.
    [Required(821)] public partial string Message { get; set; }
    [Required(822)] public partial int Timestamp { get; set; }
    [Optional(823)] public partial Dictionary<string, int>? Donation { get; set; } // Item name to count.
}
