namespace Pellorin.Protocol;

/// <summary>A list of texts.</summary>
public partial class StringList : Record
{
    [Required(101)] public partial List<string> StringArray { get; set; }
}
