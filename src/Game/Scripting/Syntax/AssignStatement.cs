namespace Pellorin.Scripting.Syntax;

/// <summary>A statement in the game rules that assigns a value to a variable.</summary>
public partial class AssignStatement : LegacyRecord
{
    [Required(25)] public partial string Op { get; set; } // "=", "+=", "-=", "*=", "/=" or "^=" (power).
    [Required(26)] public partial string Identifier { get; set; }
    [Required(27)] public partial Expression Expression { get; set; }
}
