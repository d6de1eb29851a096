using System.Text.Json.Serialization;
using Pellorin.Scripting.Syntax;

namespace Pellorin.Protocol;

/// <summary>
/// The server's response to a log-in: the complete state of the player and the city, the game rules and the JavaScript program.
/// </summary>
public partial class LoadData : Record
{
    [Required(10)] public partial long Id { get; set; }
    [Required(11)] public partial string Name { get; set; }
    [Required(12), Secret, JsonIgnore] public partial string Salt { get; set; }
    [Required(13)] public partial int Money { get; set; }
    [Required(14)] public partial int Pearl { get; set; } // The number of gems.
    [Required(15)] public partial int Xp { get; set; }
    [Optional(16)] public partial int CurrentLeague { get; set; }
    [Required(17)] public partial int LeaguePoints { get; set; }
    [Required(18)] public partial int Level { get; set; }
    [Required(19)] public partial string TutorStep { get; set; } // "finished" after the tutorial, and empty before its first step.
    [Required(20)] public partial int Rank { get; set; }
    [Required(21)] public partial bool Verified { get; set; } // Whether the e-mail address is confirmed.
    [Required(22)] public partial string Group { get; set; }
    [Required(23)] public partial string InvitationCode { get; set; }
    [Required(24)] public partial int RemovedExtension { get; set; }
    [Required(25)] public partial long LastSequenceNumber { get; set; } // The number of the last game event that the server has received.
    [Optional(26)] public partial string? CountryCode { get; set; }
    [Optional(27)] public partial string? CurrentEventName { get; set; }
    [Optional(28)] public partial int Version { get; set; }
    [Optional(30)] public partial int DailyRewardLastCollected { get; set; }
    [Optional(31)] public partial int DailyRewardIteration { get; set; }
    [Optional(32)] public partial int LikesReceivedTotal { get; set; }
    [Optional(33)] public partial int LikesReceivedSinceLastLoad { get; set; }
    // During a visit to another player's city: whether the user likes that city.
    [Optional(34)] public partial bool DidILikeThisCity { get; set; }
    [Required(41)] public partial List<BuildingData> Supports { get; set; }
    [Required(42)] public partial List<BuildingData> Residents { get; set; }
    [Required(43)] public partial List<PortData> Ports { get; set; }
    [Required(44)] public partial List<BuildingData> Obstacles { get; set; }
    [Required(45)] public partial List<BuildingData> Decorations { get; set; }
    [Required(46)] public partial List<FactoryData> Factories { get; set; }
    [Required(47)] public partial List<OrderData> Orders { get; set; }
    [Required(50)] public partial Dictionary<int, int> Storage { get; set; } // Maps each Resource.Type to its amount.
    [Optional(53)] public partial List<OfferData>? Offers { get; set; }
    [Required(60)] public partial int ServerTime { get; set; }
    // The game rules. Not set if the client's stored copy is current.
    [Optional(61), JsonIgnore] public partial Script? ScriptAST { get; set; }
    [Optional(62)] public partial List<ShopReductionData>? ShopReductions { get; set; }
    [Optional(65)] public partial long UncollectedCoopRewardPoint { get; set; }
    [Optional(66)] public partial int PromotionGroup { get; set; }
    [Required(69)] public partial SettingsLoadData SettingsData { get; set; }
    [Required(70)] public partial bool UsedInvitationCode { get; set; }
    [Optional(150, StartsSet = true)] public partial List<string>? PurchasedSingleUseBundles { get; set; }
    [Optional(160, StartsSet = true)] public partial int GlobalDiscount { get; set; } // The discount on gem packs, in percent.
    [Optional(161, StartsSet = true)] public partial int GlobalDiscountStartTime { get; set; }
    [Optional(162, StartsSet = true)] public partial int GlobalDiscountEndTime { get; set; }
    [Optional(170)] public partial bool PhoneVerified { get; set; }
    [Optional(171), Secret, JsonIgnore] public partial string? PhoneNumber { get; set; }
    [Optional(172), Secret, JsonIgnore] public partial string? EmailAddress { get; set; }
    [Optional(173)] public partial string? Region { get; set; }
    [Optional(174)] public partial string? ScriptHash { get; set; } // The hash of ScriptAST.
    // The server's JavaScript program, compressed with gzip and then encrypted with AES. Empty or not set if the client's stored copy is
    // current.
    [Optional(180)] public partial byte[]? JsScript { get; set; }
    [Optional(181)] public partial string? JsScriptIV { get; set; }
    [Optional(182)] public partial string? JsScriptHash { get; set; } // The hash of the decrypted JavaScript program.
}
