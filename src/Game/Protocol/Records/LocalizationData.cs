namespace Pellorin.Protocol;

/// <summary>The game's texts in the player's language. Contains only their hash if the client's stored copy is current.</summary>
public partial class LocalizationData : Record
{
    [Required(950)] public partial string Hash { get; set; }
    [Optional(951)] public partial byte[]? Data { get; set; } // A gettext file in the ".mo" format.
}
