namespace Pellorin.Scripting.Syntax;

/// <summary>An operator and its operands. One that takes a single operand ignores the right one, which is still there.</summary>
public partial class BinaryExpression : TerseRecord
{
    [Required(37)] public partial string Op { get; set; }
    [Required(38)] public partial Expression Left { get; set; }
    [Required(39)] public partial Expression Right { get; set; }
}
