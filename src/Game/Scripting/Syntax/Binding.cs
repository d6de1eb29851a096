namespace Pellorin.Scripting.Syntax;

/// <summary>A name for an expression or, in attributes, for a formula. The expression wins when both are set.</summary>
public partial class Binding : TerseRecord
{
    [Required(17)] public partial string Name { get; set; }
    [Optional(18)] public partial Expression? Expression { get; set; }
    [Optional(19)] public partial Formula? Formula { get; set; }
}
