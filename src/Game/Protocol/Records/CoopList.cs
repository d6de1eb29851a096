namespace Pellorin.Protocol;

/// <summary>A list of tribe races.</summary>
public partial class CoopList : Record
{
    [Required(880)] public partial List<CoopData> Coops { get; set; }
}
