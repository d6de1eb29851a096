namespace Pellorin.Protocol;

/// <summary>The public data of a player, which other players can see.</summary>
public partial class PlayerRecord : Record
{
    [Required(120)] public partial int Id { get; set; }
    [Required(121)] public partial string Name { get; set; }
    [Optional(122)] public partial int Rank { get; set; }
    [Optional(123)] public partial int Score { get; set; }
    // In the response to "player/signin", this field contains the secret log-in key ("salt") of the linked account.
    [Optional(126), Secret] public partial string? PhotoUrl { get; set; }
    [Optional(127)] public partial int Level { get; set; }
    [Optional(128)] public partial int League { get; set; }
    [Optional(129)] public partial int RelationType { get; set; }
    [Optional(130)] public partial int LastGiftSentAt { get; set; }
    [Optional(131)] public partial int LastGiftReceivedAt { get; set; }
    [Optional(132)] public partial int LastHelpReceivedAt { get; set; }
    [Optional(133)] public partial int LeaguePoints { get; set; }
    [Optional(134)] public partial int OrderCount { get; set; }
    [Optional(135)] public partial int TribeRole { get; set; } // 1 for a member, 2 for an elder, 3 for the tribe's creator.
    [Optional(136)] public partial int DonationCount { get; set; }
    [Optional(220)] public partial string? TribeName { get; set; }
    [Optional(221)] public partial int LikesReceivedCount { get; set; }
    [Optional(222)] public partial int CityPopulation { get; set; }
    [Optional(223)] public partial int Xp { get; set; }
    [Optional(224)] public partial int StorageCapacity { get; set; }
    [Optional(225)] public partial int TotalCoopContribution { get; set; }
    [Optional(226)] public partial int TotalTribeDonation { get; set; }
    [Optional(227)] public partial int TotalCaravansariesCompleted { get; set; }
    [Optional(228)] public partial int TotalOrdersCompleted { get; set; }
    [Optional(229)] public partial int GiftsSent { get; set; }
    [Optional(230)] public partial int TotalIncome { get; set; }
}
