namespace Pellorin.Scripting.Syntax;

/// <summary>A loop over the values of a map.</summary>
public partial class ForeachStatement : TerseRecord
{
    [Required(32)] public partial string Variable { get; set; }
    [Required(33)] public partial Expression Scope { get; set; } // The map.
    [Required(34)] public partial List<Statement> Block { get; set; }
}
