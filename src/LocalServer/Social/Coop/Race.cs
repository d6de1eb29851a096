/*
 * Keeps one race's times in seconds, its ships and its tribes; a chosen ship's AssignedToTribeId
 * holds the Id of its tribe.
 */
namespace Pellorin.LocalServer;

/// <summary>The current ship race between tribes.</summary>
public partial class Race : Record
{
    [Required(1)] public partial int Id { get; set; }
    [Required(2)] public partial int StartTime { get; set; }
    [Required(3)] public partial int EndTime { get; set; }
    [Required(4)] public partial List<CoopShipProposal> Ships { get; set; }
    [Required(5)] public partial List<RaceTribe> Tribes { get; set; }
}
