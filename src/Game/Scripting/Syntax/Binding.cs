namespace Pellorin.Scripting.Syntax;

/// <summary>A constant or an attribute in the game rules, whose value is an expression or the result of a formula.</summary>
/// <remarks>If both are set, the expression is used.</remarks>
public partial class Binding : LegacyRecord
{
    [Required(17)] public partial string Name { get; set; }
    [Optional(18)] public partial Expression? Expression { get; set; }
    [Optional(19)] public partial Formula? Formula { get; set; }
}
