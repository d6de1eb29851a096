namespace Pellorin.Protocol;

public partial class ChatMessageData : Record
{
    [Required(820)] public partial PlayerRecord Player { get; set; }
    [Required(821)] public partial string Message { get; set; }
    [Required(822)] public partial int Timestamp { get; set; }
    // The request for items that this message makes, or to which it donates.
    [Optional(823)] public partial DonationRequest? DonationRequest { get; set; }
    [Optional(824)] public partial string? Id { get; set; } // A unique id. The game gives one to each message that it sends.

    /// <summary>Whether this is the sender's own copy of a message that the server has not delivered yet.</summary>
    /// <remarks>The field is never sent.</remarks>
    public bool NotDeliveredYet;

    public string chatMessageKey => string.IsNullOrEmpty(Id) ? $"{Player.Id}{Timestamp}{Message}" : Id;

    public override bool Equals(object? other) => other is ChatMessageData that && chatMessageKey == that.chatMessageKey;

    public override int GetHashCode() => chatMessageKey.GetHashCode();
}
