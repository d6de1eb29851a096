namespace Pellorin.LocalServer;

/// <summary>What was last said on a topic.</summary>
public partial class TopicData : Record
{
    [Required(1)] public partial string Name { get; set; }

    /// <summary>With the times at which they came.</summary>
    [Required(2)] public partial List<ChatMessageData> Messages { get; set; }
}
