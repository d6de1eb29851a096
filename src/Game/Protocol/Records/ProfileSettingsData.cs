namespace Pellorin.Protocol;

/// <summary>The server-kept profile settings, key to value.</summary>
public partial class ProfileSettingsData : Record
{
    [Required(800)] public partial Dictionary<string, string> Data { get; set; }
}
