namespace Pellorin.Scripting.Syntax;

/// <summary>A named script object: "player", "storage", a building type. Its handlers come before those of its model.</summary>
public partial class Instance : TerseRecord
{
    [Required(9)] public partial string Name { get; set; }
    [Optional(10)] public partial string? Parent { get; set; } // Its model.
    [Required(11)] public partial List<Binding> Attributes { get; set; } // Read as "@name", evaluated on every read.
    [Required(12)] public partial List<Formula> Events { get; set; }
    [Required(13)] public partial List<Formula> Checks { get; set; }
}
