namespace Pellorin.Protocol;

/// <summary>A list of ship races between tribes, in which the members of each tribe load ships together.</summary>
public partial class CoopList : Record
{
    [Required(880)] public partial List<CoopData> Coops { get; set; }
}
