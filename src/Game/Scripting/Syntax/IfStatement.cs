namespace Pellorin.Scripting.Syntax;

/// <summary>An "if" statement in the game rules, which can be followed by an "elif" or "else" branch.</summary>
public partial class IfStatement : LegacyRecord
{
    [Required(28)] public partial Expression Condition { get; set; }
    [Required(29)] public partial List<Statement> Block { get; set; }
    [Optional(30)] public partial IfStatement? ElifStatement { get; set; }
    [Optional(31)] public partial List<Statement>? ElseBlock { get; set; }
}
