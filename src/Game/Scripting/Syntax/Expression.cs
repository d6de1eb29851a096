namespace Pellorin.Scripting.Syntax;

/// <summary>A constant or, when none is set, an operator with its operands.</summary>
public partial class Expression : TerseRecord
{
    [Optional(35)] public partial BinaryExpression? Expression_ { get; set; }
    [Optional(36)] public partial Constant? Constant { get; set; }
}
