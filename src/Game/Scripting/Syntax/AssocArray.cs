namespace Pellorin.Scripting.Syntax;

/// <summary>A map literal, or the arguments of a call.</summary>
public partial class AssocArray : TerseRecord
{
    [Required(45)] public partial List<KeyValuePair> Pairs { get; set; }
}
