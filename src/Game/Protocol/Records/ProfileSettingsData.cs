namespace Pellorin.Protocol;

/// <summary>The player's settings that the server stores, by their keys.</summary>
public partial class ProfileSettingsData : Record
{
    [Required(800)] public partial Dictionary<string, string> Data { get; set; }
}
