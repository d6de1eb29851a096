namespace Pellorin.Protocol;

/// <summary>The tribes that a search has found.</summary>
public partial class TribeList : Record
{
    [Required(870)] public partial List<TribeData> Tribes { get; set; }
}
