using System.Text.Json.Serialization;

namespace Pellorin.Protocol;

/// <summary>The server-kept profile settings at log-in.</summary>
public partial class SettingsLoadData : Record
{
    [Required(1), JsonIgnore] public partial Dictionary<string, string> SettingsData { get; set; } // Holds the push token, too.
    [Required(2)] public partial bool IsFilled { get; set; }
    [Required(3)] public partial int Count { get; set; }
}
