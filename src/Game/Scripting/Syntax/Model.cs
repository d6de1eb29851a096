namespace Pellorin.Scripting.Syntax;

/// <summary>A group of objects in the game rules, such as all buildings, that share the same checks and events.</summary>
public partial class Model : LegacyRecord
{
    [Required(5)] public partial string Name { get; set; }
    [Optional(6)] public partial string? Parent { get; set; }
    [Required(7)] public partial List<Formula> Events { get; set; } // The effects of events, each with the name of its event.
    // The checks that allow or forbid events, each with the name of its event.
    [Required(8)] public partial List<Formula> Checks { get; set; }
}
