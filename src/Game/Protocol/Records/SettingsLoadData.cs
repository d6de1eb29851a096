using System.Text.Json.Serialization;

namespace Pellorin.Protocol;

/// <summary>The player's settings that the server stores, as sent at log-in.</summary>
public partial class SettingsLoadData : Record
{
    // Not written as JSON, because it also contains the push token.
    [Required(1), JsonIgnore] public partial Dictionary<string, string> SettingsData { get; set; }
    [Required(2)] public partial bool IsFilled { get; set; }
    [Required(3)] public partial int Count { get; set; }
}
