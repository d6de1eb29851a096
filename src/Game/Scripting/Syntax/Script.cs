namespace Pellorin.Scripting.Syntax;

/// <summary>The game rules as a syntax tree, which the server sends to the client.</summary>
public partial class Script : LegacyRecord
{
    [Required(1)] public partial List<Binding> Constants { get; set; }
    [Required(2)] public partial List<Formula> Formulas { get; set; }
    [Required(3)] public partial List<Model> Models { get; set; }
    [Required(4)] public partial List<Instance> Instances { get; set; }
    [Optional(5)] public partial string? Version { get; set; } // Numbers with dots, such as "8.7".
}
