namespace Pellorin.Protocol;

/// <summary>A list of gem packs.</summary>
public partial class PurchaseData : Record
{
    [Required(700)] public partial List<GemPack> Gems { get; set; }
}
