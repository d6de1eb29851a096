using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Players;

/// <summary>Settings of this device, kept apart for each server connection.</summary>
public static class UserPrefs
{
    public enum prefKey
    {
        latest_script_hash = 30,
        latest_js_script_hash = 31,
    }

    public static string GetString(prefKey key, string defaultValue = "") => App.Preferences.GetText(NameOf(key), defaultValue);

    public static void SetString(prefKey key, string value) => App.Preferences.SetText(NameOf(key), value);

    public static void DeleteKey(prefKey key) => App.Preferences.Remove(NameOf(key));

    static string NameOf(prefKey key) => key.ToString();
}
