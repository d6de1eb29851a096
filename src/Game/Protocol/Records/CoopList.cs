namespace Pellorin.Protocol;

/// <summary>A list of coop events.</summary>
public partial class CoopList : Record
{
    [Required(880)] public partial List<CoopData> Coops { get; set; }
}
