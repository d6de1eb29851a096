namespace Pellorin.Scripting.Syntax;

/// <summary>An entry of a map in the game rules, or an argument of a formula call.</summary>
public partial class KeyValuePair : LegacyRecord
{
    [Optional(46)] public partial string? Key { get; set; } // Without a key, a map uses the index of the entry. Arguments need a key.
    [Required(47)] public partial Expression Value { get; set; }
}
