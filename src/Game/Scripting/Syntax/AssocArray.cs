namespace Pellorin.Scripting.Syntax;

/// <summary>A map that is written in the game rules, or the arguments of a formula call.</summary>
public partial class AssocArray : LegacyRecord
{
    [Required(45)] public partial List<KeyValuePair> Pairs { get; set; }
}
