namespace Pellorin.Protocol;

/// <summary>The messages in the player's inbox.</summary>
public partial class InboxData : Record
{
    [Required(800)] public partial List<InboxMessage> MessageList { get; set; }
}
