namespace Pellorin.Scripting.Syntax;

/// <summary>A fixed value, a variable or a formula call in the game rules.</summary>
/// <remarks>If several fields are set, the first one is used.</remarks>
public partial class Constant : LegacyRecord
{
    // The name of a variable, or "~" and the name of a formula. Then ArrayValue contains the formula's arguments.
    [Optional(40)] public partial string? Identifier { get; set; }
    [Optional(41)] public partial int IntValue { get; set; }
    [Optional(42)] public partial double FloatValue { get; set; }
    [Optional(43)] public partial string? StringValue { get; set; }
    [Optional(44)] public partial AssocArray? ArrayValue { get; set; }
}
