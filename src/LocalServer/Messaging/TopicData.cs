namespace Pellorin.LocalServer;

/// <summary>The latest messages of a chat, as the server saves them.</summary>
public partial class TopicData : Record
{
    [Required(1)] public partial string Name { get; set; }

    /// <summary>The latest chat messages, with the times at which the server received them.</summary>
    [Required(2)] public partial List<ChatMessageData> Messages { get; set; }
}
