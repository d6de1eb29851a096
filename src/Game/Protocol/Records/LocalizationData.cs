namespace Pellorin.Protocol;

/// <summary>The text catalogue, or only its hash when the cached copy is the current one.</summary>
public partial class LocalizationData : Record
{
    [Required(950)] public partial string Hash { get; set; }
    [Optional(951)] public partial byte[]? Data { get; set; } // In gettext ".mo" form.
}
