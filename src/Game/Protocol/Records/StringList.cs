/*
 * Carries a plain list of strings as one required field.
 */
namespace Pellorin.Protocol;

public partial class StringList : Record
{
    [Required(101)] public partial List<string> StringArray { get; set; }
}
