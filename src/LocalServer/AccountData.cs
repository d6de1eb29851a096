namespace Pellorin.LocalServer;

/// <summary>Everything that the server saves about a player, in one file for each account.</summary>
public partial class AccountData : Record
{
    /// <summary>The player's data, as the next log-in sends it to the game.</summary>
    [Required(1)] public partial LoadData Player { get; set; }

    /// <summary>Events that the server itself has created and not yet applied to the account, in the order of their time.</summary>
    [Required(2)] public partial List<NetworkEvent> Waiting { get; set; }

    /// <summary>The time up to which the player's events have been applied to the account, in seconds.</summary>
    [Optional(3)] public partial int Now { get; set; }

    /// <summary>The number of seconds by which the server's time was ahead of the machine's clock when this file was written.</summary>
    [Optional(4)] public partial int Ahead { get; set; }

    /// <summary>The packs that the player has bought with real money.</summary>
    [Optional(22)] public partial List<PaidPack>? PaidPacks { get; set; }

    /// <summary>The reward that the player's tribe has won in a ship race. Null after the player has chosen one of its options.</summary>
    [Optional(30)] public partial CoopRewardData? CoopReward { get; set; }

    /// <summary>The number of slots that the player has loaded on the ships of tribes.</summary>
    [Optional(31)] public partial int TribeLoads { get; set; }

    /// <summary>The number of single goods that the player has donated to other tribe members.</summary>
    [Optional(32)] public partial int TribeGifts { get; set; }

    /// <summary>The player's experience when joining the league for players with a registered phone number, or 0 before that.</summary>
    [Optional(34)] public partial int LeagueStart { get; set; }

    /// <summary>The number of gifts that the player has sent to friends.</summary>
    [Optional(35)] public partial int GiftsSent { get; set; }

    /// <summary>The number of trophies that the player has won through a good rank by experience.</summary>
    [Optional(36)] public partial int PlacesRewarded { get; set; }

    /// <summary>The hash of the player's password.</summary>
    [Optional(40)] public partial string? Password { get; set; }

    [Optional(41), Secret] public partial string? RestoreCode { get; set; }

    /// <summary>The last confirmation code that was sent to the player's e-mail address or phone number.</summary>
    [Optional(42)] public partial SentCode? Code { get; set; }

    /// <summary>The player's ids on the platforms that are linked with the account.</summary>
    [Optional(43)] public partial List<string>? Links { get; set; }

    /// <summary>The id of the device on which the account was last used.</summary>
    [Optional(45)] public partial string? Device { get; set; }

    /// <summary>
    /// The replies to the player's latest one-time requests, such as answering a message. A repeated request gets the stored reply and has
    /// no second effect. Each reply is kept for at least ten minutes.
    /// </summary>
    [Optional(46)] public partial List<StoredReply>? Answers { get; set; }

    /// <summary>The messages in the player's inbox. Null until the server has sent the first message.</summary>
    [Optional(201)] public partial List<InboxMessage>? Inbox { get; set; }

    /// <summary>
    /// The players whom this player has invited to the game, and how many rewards the player has already collected for each of them.
    /// </summary>
    [Optional(202)] public partial List<InvitedPlayerRecord>? Invitees { get; set; }

    /// <summary>The language of the player's game, such as "fa_IR".</summary>
    [Optional(203)] public partial string? Language { get; set; }
}
