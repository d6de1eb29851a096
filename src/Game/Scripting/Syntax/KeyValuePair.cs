namespace Pellorin.Scripting.Syntax;

/// <summary>An entry of a map literal or an argument.</summary>
public partial class KeyValuePair : TerseRecord
{
    [Optional(46)] public partial string? Key { get; set; } // Without one, an entry is keyed by its position.
    [Required(47)] public partial Expression Value { get; set; }
}
