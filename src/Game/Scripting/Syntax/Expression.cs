namespace Pellorin.Scripting.Syntax;

/// <summary>An expression in the game rules: a constant, or an operator with its operands.</summary>
/// <remarks>If both are set, the constant is used.</remarks>
public partial class Expression : LegacyRecord
{
    [Optional(35)] public partial BinaryExpression? Expression_ { get; set; }
    [Optional(36)] public partial Constant? Constant { get; set; }
}
