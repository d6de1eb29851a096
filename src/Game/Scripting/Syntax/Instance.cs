namespace Pellorin.Scripting.Syntax;

/// <summary>An object in the game rules, such as "player", "storage" or a building type.</summary>
/// <remarks>Its own checks and events run before those of its model.</remarks>
public partial class Instance : LegacyRecord
{
    [Required(9)] public partial string Name { get; set; }
    [Optional(10)] public partial string? Parent { get; set; } // The name of the model on which the instance is based.
    // The rules read an attribute as "@name". Its value is calculated on each read.
    [Required(11)] public partial List<Binding> Attributes { get; set; }
    [Required(12)] public partial List<Formula> Events { get; set; }
    [Required(13)] public partial List<Formula> Checks { get; set; }
}
