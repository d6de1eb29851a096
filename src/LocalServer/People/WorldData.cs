namespace Pellorin.LocalServer;

/// <summary>The data that all players share, such as tribes and chats. The server saves it in one file.</summary>
public partial class WorldData : Record
{
    /// <summary>All tribes, with the identity, role and number of donations of each member.</summary>
    /// <remarks>The other facts about the members are added when a tribe is sent to a client.</remarks>
    [Required(1)] public partial List<TribeData> Tribes { get; set; }

    /// <summary>The requests of players for items from their tribes.</summary>
    /// <remarks>A player can have several, because an old request is kept until the player has collected its items.</remarks>
    [Required(2)] public partial List<DonationRequest> Requests { get; set; }

    [Required(3)] public partial List<TopicData> Topics { get; set; }

    /// <summary>The scheduled actions, such as those of simulated players, in the order in which they were planned.</summary>
    [Required(4)] public partial List<ScheduledAction> Acts { get; set; }

    /// <summary>The last number that the server has assigned as an id, for example to a scheduled action, a tribe or a message.</summary>
    [Required(5)] public partial int LastNumber { get; set; }

    /// <summary>The friendships between players, and their likes for each other's cities.</summary>
    [Optional(6)] public partial List<Tie>? Ties { get; set; }

    /// <summary>The current ship race between tribes, or null if there is none.</summary>
    [Optional(7)] public partial Race? Race { get; set; }

    /// <summary>The id of the computer on which the server runs.</summary>
    [Optional(8)] public partial string? Device { get; set; }

    /// <summary>The time from which simulated players gain experience, in seconds since 1970.</summary>
    /// <remarks>This is the first start of the server. In older worlds, it is the first start of a version with this field.</remarks>
    [Optional(9)] public partial int Begin { get; set; }
}
