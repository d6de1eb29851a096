namespace Pellorin.LocalServer;

/// <summary>All that the players have in common, as it lies in its file.</summary>
public partial class WorldData : Record
{
    /// <summary>Of the members only who they are, what they may do and what they gave; the rest is added when a tribe is sent.</summary>
    [Required(1)] public partial List<TribeData> Tribes { get; set; }

    /// <summary>The last request of each player.</summary>
    [Required(2)] public partial List<DonationRequest> Requests { get; set; }

    [Required(3)] public partial List<TopicData> Topics { get; set; }

    /// <summary>What is going to happen, in the order in which it was planned.</summary>
    [Required(4)] public partial List<Act> Acts { get; set; }

    /// <summary>The last number that an act or a request has got.</summary>
    [Required(5)] public partial int LastNumber { get; set; }

    /// <summary>Who is whose friend, and who likes whose city.</summary>
    [Optional(6)] public partial List<Tie>? Ties { get; set; }

    /// <summary>Between two races there is none.</summary>
    [Optional(7)] public partial Race? Race { get; set; }

    /// <summary>The id of the machine that the server runs on.</summary>
    [Optional(8)] public partial string? Device { get; set; }
}
