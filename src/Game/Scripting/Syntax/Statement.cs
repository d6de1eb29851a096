namespace Pellorin.Scripting.Syntax;

/// <summary>A statement in the game rules, such as an assignment or an "if" statement.</summary>
/// <remarks>If several fields are set, only the first one is used.</remarks>
public partial class Statement : LegacyRecord
{
    [Optional(20)] public partial Expression? Assertion { get; set; }
    [Optional(21)] public partial AssignStatement? Assignment { get; set; }
    [Optional(22)] public partial IfStatement? IfStatement { get; set; }
    [Optional(23)] public partial ForeachStatement? ForeachStatement { get; set; }
    [Optional(24)] public partial Expression? ReturnStatement { get; set; }
}
