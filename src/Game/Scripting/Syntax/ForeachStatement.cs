namespace Pellorin.Scripting.Syntax;

/// <summary>A loop in the game rules that runs a block for each value of a map.</summary>
public partial class ForeachStatement : LegacyRecord
{
    [Required(32)] public partial string Variable { get; set; }
    [Required(33)] public partial Expression Scope { get; set; } // The map with the values.
    [Required(34)] public partial List<Statement> Block { get; set; }
}
