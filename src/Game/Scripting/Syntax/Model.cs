namespace Pellorin.Scripting.Syntax;

/// <summary>A class of script objects, whose instances inherit its handlers.</summary>
public partial class Model : TerseRecord
{
    [Required(5)] public partial string Name { get; set; }
    [Optional(6)] public partial string? Parent { get; set; }
    [Required(7)] public partial List<Formula> Events { get; set; } // Each named after the event it answers.
    [Required(8)] public partial List<Formula> Checks { get; set; } // Permissions, each named after the event it guards.
}
