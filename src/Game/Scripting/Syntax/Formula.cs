namespace Pellorin.Scripting.Syntax;

/// <summary>A named block of statements.</summary>
public partial class Formula : TerseRecord
{
    [Required(14)] public partial string Name { get; set; }
    [Required(15)] public partial List<string> Arguments { get; set; } // For the reader: callers bind arguments by name.
    [Required(16)] public partial List<Statement> Block { get; set; }
}
