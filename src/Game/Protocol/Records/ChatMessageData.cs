namespace Pellorin.Protocol;

/// <summary>One chat message.</summary>
public partial class ChatMessageData : Record
{
    [Required(820)] public partial PlayerRecord Player { get; set; }
    [Required(821)] public partial string Message { get; set; }
    [Required(822)] public partial int Timestamp { get; set; }
    [Optional(823)] public partial DonationRequest? DonationRequest { get; set; } // Makes it a donation message.
    [Optional(824)] public partial string? Id { get; set; } // A new GUID for every message.

    /// <summary>On the sender's own copy until the message comes back. Never travels.</summary>
    public bool NotDeliveredYet;

    public string chatMessageKey => string.IsNullOrEmpty(Id) ? $"{Player.Id}{Timestamp}{Message}" : Id;

    public override bool Equals(object? other) => other is ChatMessageData that && chatMessageKey == that.chatMessageKey;

    public override int GetHashCode() => chatMessageKey.GetHashCode();
}
