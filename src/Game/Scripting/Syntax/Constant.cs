namespace Pellorin.Scripting.Syntax;

/// <summary>A leaf: the first field that is set, in this order.</summary>
public partial class Constant : TerseRecord
{
    // A variable, or "~name" for a call of a formula with the arguments in ArrayValue.
    [Optional(40)] public partial string? Identifier { get; set; }
    [Optional(41)] public partial int IntValue { get; set; }
    [Optional(42)] public partial double FloatValue { get; set; }
    [Optional(43)] public partial string? StringValue { get; set; }
    [Optional(44)] public partial AssocArray? ArrayValue { get; set; }
}
