namespace Pellorin.LocalServer;

/// <summary>All that the server keeps of a player, as it lies in his account's file.</summary>
public partial class AccountData : Record
{
    /// <summary>As the next log-in will find it.</summary>
    [Required(1)] public partial LoadData Player { get; set; }

    /// <summary>The server's own events that the account has not followed yet, in the order of their time.</summary>
    [Required(2)] public partial List<NetworkEvent> Waiting { get; set; }

    /// <summary>The moment up to which the account has followed its player, in seconds.</summary>
    [Optional(3)] public partial int Now { get; set; }

    /// <summary>By how many seconds the server's time was ahead of the machine's clock when this was written.</summary>
    [Optional(4)] public partial int Ahead { get; set; }

    /// <summary>What was bought with real money.</summary>
    [Optional(22)] public partial List<PaidPack>? PaidPacks { get; set; }

    /// <summary>What the player's tribe has won for him in a race, until he has chosen from it.</summary>
    [Optional(30)] public partial CoopRewardData? CoopReward { get; set; }

    /// <summary>Slots that the player has filled on his tribes' ships.</summary>
    [Optional(31)] public partial int TribeLoads { get; set; }

    /// <summary>What he has given to the members of his tribes, piece by piece.</summary>
    [Optional(32)] public partial int TribeGifts { get; set; }

    /// <summary>The experience that he had when he came into the league of those who have registered by phone; 0 before.</summary>
    [Optional(34)] public partial int LeagueStart { get; set; }

    /// <summary>How many gifts he has sent to friends.</summary>
    [Optional(35)] public partial int GiftsSent { get; set; }

    /// <summary>How many trophies his place among the most experienced has won him.</summary>
    [Optional(36)] public partial int PlacesRewarded { get; set; }

    /// <summary>A digest.</summary>
    [Optional(40)] public partial string? Password { get; set; }

    [Optional(41), Secret] public partial string? RestoreCode { get; set; }

    /// <summary>The last one that was sent to an address of the player.</summary>
    [Optional(42)] public partial SentCode? Code { get; set; }

    /// <summary>The player's ids with the platforms that he has linked.</summary>
    [Optional(43)] public partial List<string>? Links { get; set; }

    /// <summary>The id of the device that it was last played on.</summary>
    [Optional(45)] public partial string? Device { get; set; }

    /// <summary>To what he did last of all that can be done once.</summary>
    [Optional(46)] public partial List<GivenAnswer>? Answers { get; set; }

    /// <summary>What others want of the player. Absent until he was welcomed.</summary>
    [Optional(201)] public partial List<InboxMessage>? Inbox { get; set; }

    /// <summary>Whom he has brought into the game, as it is told him from some level on.</summary>
    [Optional(202)] public partial List<InvitedPlayerRecord>? Invitees { get; set; }

    /// <summary>Such as "fa_IR".</summary>
    [Optional(203)] public partial string? Language { get; set; }
}
