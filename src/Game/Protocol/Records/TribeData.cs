/*
 * Describes one tribe through its own figures and the records of its players, and serves as the
 * element of TribeList.
 */
namespace Pellorin.Protocol;

/// <summary>A tribe with its members.</summary>
public partial class TribeData : Record
{
    [Required(840)] public partial long Id { get; set; }
    [Required(841)] public partial int CreatedAt { get; set; }
    [Required(842)] public partial int LastChangedAt { get; set; }
    [Required(843)] public partial string Name { get; set; }
    [Required(844)] public partial string Description { get; set; }
    [Required(845)] public partial int Level { get; set; }
    /// <summary>
    /// A long, while PlayerRecord.Score is an int, so a tribe's score needs a narrowing conversion
    /// to fit into a player's record.
    /// </summary>
    [Required(846)] public partial long Score { get; set; }
    [Required(847)] public partial int Rank { get; set; }
    [Required(848)] public partial long Gold { get; set; }
    /// <summary>
    /// A field of its own beside Members, so adding a record to that list does not change it.
    /// </summary>
    [Required(849)] public partial int MemberCount { get; set; }
    [Required(850)] public partial int Status { get; set; }
    [Required(851)] public partial int DonatesNumber { get; set; }
    /// <summary>
    /// PlayerRecord.TribeRole marks the creator too, with 3.
    /// </summary>
    [Required(852)] public partial int CreatorPlayerId { get; set; }
    [Optional(853)] public partial int SumMembersLevel { get; set; }
    [Optional(854)] public partial int CurrentCoopEventScore { get; set; }
    [Required(860)] public partial List<PlayerRecord> Members { get; set; }
    [Optional(861)] public partial int NextCoopEnrollAt { get; set; }
    [Optional(862)] public partial int HasEnrolledForCoop { get; set; } // 1 if the tribe has signed up for the next ship race.
}
