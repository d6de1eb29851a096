namespace Pellorin.Protocol;

/// <summary>
/// The server's response with the game's texts in the player's language, or only with their hash if the client already has these texts.
/// </summary>
public partial class LocalizationData : Record
{
    [Required(950)] public partial string Hash { get; set; }
    [Optional(951)] public partial byte[]? Data { get; set; } // A gettext file in the ".mo" format.
}
