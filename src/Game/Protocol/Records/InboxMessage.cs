namespace Pellorin.Protocol;

public partial class InboxMessage : Record
{
    [Required(830)] public partial long Id { get; set; }
    [Required(831)] public partial long SenderId { get; set; } // 1 for the game itself.
    [Required(832)] public partial string SenderName { get; set; }
    [Required(833)] public partial short Type { get; set; } // A value of ServerMessageManager.MessageType.
    // The link that the message's button opens. Some types store the address of a request, parameters or the name of a sound here.
    [Required(834), Secret] public partial string Url { get; set; }
    [Required(835)] public partial string Icon { get; set; }
    // Depending on the type: the text, its key, or an argument of the type's own text.
    [Required(836)] public partial string Body { get; set; }
    [Required(837)] public partial int CreatedAt { get; set; }
    [Required(838)] public partial int ExpiresAt { get; set; } // 0 or less if the message shows no date.
    [Optional(839)] public partial string? Data { get; set; } // Additional data as JSON.
}
