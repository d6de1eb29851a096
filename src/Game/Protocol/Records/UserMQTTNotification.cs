namespace Pellorin.Protocol;

/// <summary>A notice on the player's own channel.</summary>
public partial class UserMQTTNotification : Record
{
    [Required(900)] public partial int Type { get; set; } // 1 inbox changed, 2 city liked, 3 upload the log.
    [Optional(901)] public partial int SubType { get; set; } // The kind of inbox message.
    [Optional(902)] public partial string? Str1 { get; set; }
    [Optional(903)] public partial string? Str2 { get; set; }
    [Optional(904)] public partial int Int1 { get; set; }
    [Optional(905)] public partial int Int2 { get; set; }
}
