namespace Pellorin.Protocol;

/// <summary>The content of a log-in request ("player/load"): data about the account and the device.</summary>
public partial class LoginRequestData : Record
{
    [Required(80)] public partial string DeviceUDID { get; set; }
    [Optional(81), Secret] public partial string? Salt { get; set; }
    [Optional(82), Secret] public partial string? RestoreCode { get; set; }
    [Optional(83)] public partial string? Name { get; set; }
    [Optional(84), Secret] public partial string? Password { get; set; }
    [Optional(85), Secret] public partial string? Token { get; set; } // The token for push notifications.
    [Required(86)] public partial string ClientVersion { get; set; }
    [Required(87)] public partial string OsVersion { get; set; }
    [Optional(88)] public partial string? DeviceModel { get; set; }
    [Optional(89)] public partial string? AccountType { get; set; }
    [Optional(90)] public partial SocialInfo? AccountInfo { get; set; }
    // Game events of an earlier session that the server may not have received.
    [Optional(91)] public partial NetworkEventBatch? RecoveryBatch { get; set; }
    [Optional(92)] public partial string? ClientMarket { get; set; } // The name of a value of AppConfig.Market.
    [Optional(93)] public partial string? Language { get; set; } // The name of a value of Localization.Locales.
    [Optional(94), Secret] public partial string? Email { get; set; }
    [Optional(95), Secret] public partial string? Phone { get; set; }
    [Optional(96), Secret] public partial string? ConfirmationCode { get; set; }
    // The hash of the client's stored copy of the game rules, or empty if there is none. The server does not send rules that still have
    // this hash.
    [Optional(97)] public partial string? CachedScriptHash { get; set; }
    [Optional(98)] public partial string? CachedJsScriptHash { get; set; } // The hash of the stored JavaScript program, or empty.
}
