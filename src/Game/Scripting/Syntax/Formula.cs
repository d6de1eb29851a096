namespace Pellorin.Scripting.Syntax;

/// <summary>A named block of statements in the game rules: a formula, or the content of a check or an event.</summary>
public partial class Formula : LegacyRecord
{
    [Required(14)] public partial string Name { get; set; }
    [Required(15)] public partial List<string> Arguments { get; set; } // Only for documentation, because callers pass arguments by name.
    [Required(16)] public partial List<Statement> Block { get; set; }
}
