namespace Pellorin.LocalServer;

/// <summary>The data that the server saves about a player, in one file for each account.</summary>
/// <remarks>Friendships, likes and the members of tribes are in <see cref="WorldData"/>.</remarks>
public partial class AccountData : Record
{
    /// <summary>The player's city, goods and settings, which the server sends to the game at each log-in.</summary>
    [Required(1)] public partial LoadData Player { get; set; }

    /// <summary>The events that the server itself has created for this player and not yet applied to the account, sorted by time.</summary>
    [Required(2)] public partial List<NetworkEvent> Waiting { get; set; }

    /// <summary>The time of the latest event, purchase or log-in that has updated this account, in seconds since 1970.</summary>
    [Optional(3)] public partial int Now { get; set; }

    /// <summary>The number of seconds by which the server's time was ahead of the computer's clock when this file was written.</summary>
    [Optional(4)] public partial int Ahead { get; set; }

    /// <summary>The store packs that the player has ordered or bought for real money.</summary>
    [Optional(22)] public partial List<PaidPack>? PaidPacks { get; set; }

    /// <summary>The reward from a ship race between tribes that the player can still collect, or null if there is none.</summary>
    [Optional(30)] public partial CoopRewardData? CoopReward { get; set; }

    /// <summary>The number of cargo slots that the player has loaded on the ships of tribes.</summary>
    [Optional(31)] public partial int TribeLoads { get; set; }

    /// <summary>The total number of items that the player has donated to other tribe members.</summary>
    [Optional(32)] public partial int TribeGifts { get; set; }

    /// <summary>
    /// The experience that the player had when signing up for the sky cup, a competition for experience. 0 if the player has not signed up.
    /// </summary>
    [Optional(34)] public partial int LeagueStart { get; set; }

    /// <summary>The number of gifts that the player has sent to friends.</summary>
    [Optional(35)] public partial int GiftsSent { get; set; }

    /// <summary>The number of trophies that the player has won so far for a high rank by experience.</summary>
    [Optional(36)] public partial int PlacesRewarded { get; set; }

    /// <summary>The hash of the player's password.</summary>
    [Optional(40)] public partial string? Password { get; set; }

    [Optional(41), Secret] public partial string? RestoreCode { get; set; }

    /// <summary>The last confirmation code that was sent to the player's e-mail address or phone number.</summary>
    [Optional(42)] public partial SentCode? Code { get; set; }

    /// <summary>The ids of the platform accounts, such as Game Center, that are linked with this account.</summary>
    [Optional(43)] public partial List<string>? Links { get; set; }

    /// <summary>The id of the device on which the account was last used.</summary>
    [Optional(45)] public partial string? Device { get; set; }

    /// <summary>
    /// The stored responses to the player's latest requests that may take effect only once, such as accepting an invitation.
    /// </summary>
    /// <remarks>
    /// A repeated request gets the stored response and has no second effect. Each response is kept for at least ten minutes.
    /// </remarks>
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
