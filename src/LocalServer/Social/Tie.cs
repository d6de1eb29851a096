namespace Pellorin.LocalServer;

/// <summary>A relationship from one player to another: a friendship, or a like for the other player's city.</summary>
/// <remarks>A friendship consists of two such records, one in each direction.</remarks>
public partial class Tie : Record
{
    public enum Kinds { friend, like }

    /// <summary>The type of the relationship, as a number of <see cref="Kinds"/>.</summary>
    [Required(1)] public partial int Kind { get; set; }

    [Required(2)] public partial int From { get; set; }
    [Required(3)] public partial int To { get; set; }

    /// <summary>
    /// The time when the player liked the city or last sent a gift to the friend, in seconds since 1970. 0 if the player has sent no gift.
    /// </summary>
    [Required(4)] public partial int Time { get; set; }
}
