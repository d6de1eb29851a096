namespace Pellorin.Protocol;

/// <summary>The packs of gems that the store sells.</summary>
public partial class PurchaseData : Record
{
    [Required(700)] public partial List<GemPack> Gems { get; set; }
}
