namespace Pellorin.Scripting.Syntax;

/// <summary>
/// A condition in the game rules with the block that it controls. It can be followed by another condition ("elif") or by an "else" block.
/// </summary>
public partial class IfStatement : LegacyRecord
{
    [Required(28)] public partial Expression Condition { get; set; }
    [Required(29)] public partial List<Statement> Block { get; set; }
    [Optional(30)] public partial IfStatement? ElifStatement { get; set; }
    [Optional(31)] public partial List<Statement>? ElseBlock { get; set; }
}
