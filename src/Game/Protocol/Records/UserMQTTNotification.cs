namespace Pellorin.Protocol;

/// <summary>
/// A notification that the server sends to a single player while the game is running, for example about a new inbox message.
/// </summary>
public partial class UserMQTTNotification : Record
{
    // 1: the inbox has changed, 2: another player likes the city, 3: the client must upload its log.
    [Required(900)] public partial int Type { get; set; }
    [Optional(901)] public partial int SubType { get; set; } // The type of the inbox message, a value of ServerMessageManager.MessageType.
    [Optional(902)] public partial string? Str1 { get; set; }
    [Optional(903)] public partial string? Str2 { get; set; }
    [Optional(904)] public partial int Int1 { get; set; }
    [Optional(905)] public partial int Int2 { get; set; }
}
