namespace Pellorin.Scripting.Syntax;

/// <summary>An operator in the game rules with its operands.</summary>
/// <remarks>Operators with a single operand ignore the right one, but it must exist.</remarks>
public partial class BinaryExpression : LegacyRecord
{
    [Required(37)] public partial string Op { get; set; }
    [Required(38)] public partial Expression Left { get; set; }
    [Required(39)] public partial Expression Right { get; set; }
}
