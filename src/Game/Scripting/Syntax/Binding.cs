namespace Pellorin.Scripting.Syntax;

/// <summary>
/// A constant or an attribute in the game rules: a name with an expression or a formula. If both are set, the expression is used.
/// </summary>
public partial class Binding : LegacyRecord
{
    [Required(17)] public partial string Name { get; set; }
    [Optional(18)] public partial Expression? Expression { get; set; }
    [Optional(19)] public partial Formula? Formula { get; set; }
}
