using Pellorin.Protocol;

namespace Pellorin.Scripting.Syntax;

/// <summary>An operator applied to operands. Operators of one operand ignore the right one, which is there all the same.</summary>
public partial class BinaryExpression : TerseRecord
{
    [Required(37)] public partial string Op { get; set; }
    [Required(38)] public partial Expression Left { get; set; }
    [Required(39)] public partial Expression Right { get; set; }
}
