namespace Pellorin.LocalServer;

/// <summary>What one player is to another. Friends have one each way.</summary>
public partial class Tie : Record
{
    public enum Kinds { friend, like }

    /// <summary>One of <see cref="Kinds"/>.</summary>
    [Required(1)] public partial int Kind { get; set; }

    [Required(2)] public partial int From { get; set; }
    [Required(3)] public partial int To { get; set; }

    /// <summary>When the city was liked, or a gift was sent to the friend, in seconds; 0 for never.</summary>
    [Required(4)] public partial int Time { get; set; }
}
