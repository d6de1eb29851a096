namespace Pellorin.Protocol;

/// <summary>One message of the inbox.</summary>
public partial class InboxMessage : Record
{
    [Required(830)] public partial long Id { get; set; }
    [Required(831)] public partial long SenderId { get; set; } // 1: the system.
    [Required(832)] public partial string SenderName { get; set; }
    [Required(833)] public partial short Type { get; set; } // ServerMessageManager.MessageType
    [Required(834), Secret] public partial string Url { get; set; } // What the message leads to.
    [Required(835)] public partial string Icon { get; set; }
    [Required(836)] public partial string Body { get; set; } // The text, a text's key, or the argument of the kind's text.
    [Required(837)] public partial int CreatedAt { get; set; }
    [Required(838)] public partial int ExpiresAt { get; set; } // 0 or less: the message shows no date.
    [Optional(839)] public partial string? Data { get; set; } // JSON.
}
