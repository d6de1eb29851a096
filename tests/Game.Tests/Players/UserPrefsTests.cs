/*
 * Checks how UserPrefs maps one preference key to different stored keys, depending on the server
 * connection in the running controller's configuration. The tests switch that connection through
 * the Connection setter, then compare what UserPrefs returns with the raw entries in
 * App.Preferences. The setter needs AppController.instance to exist already.
 */
using static Pellorin.Core.AppConfig.Connection;
using static Pellorin.Players.UserPrefs.prefKey;

namespace Pellorin.Players;

public class UserPrefsTests : PlayerTest
{
    static AppConfig.Connection Connection { set => AppController.instance!.appConfig.connection = value; }

    [Theory]
    [InlineData(mycountry, "events_mycountry")]
    [InlineData(staging, "events_staging")]
    public void Each_server_connection_has_its_own_preferences(AppConfig.Connection connection, string key)
    {
        Connection = connection;
        UserPrefs.SetString(events, "batch");
        Assert.Equal("batch", App.Preferences.GetText(key));
        Connection = dev;
        Assert.Equal((false, "none"), (UserPrefs.HasKey(events), UserPrefs.GetString(events, "none")));
    }

    [Theory]
    [InlineData(mycountry, "old", 0, 1)]
    [InlineData(staging, "", 0, 1)]
    public void The_mycountry_connection_also_reads_preferences_with_legacy_keys(AppConfig.Connection connection, string text,
        int badge, int music)
    {
        App.Preferences.SetText("events_iran", "old");
        App.Preferences.SetNumber("new_badge_iran", 1);
        App.Preferences.SetNumber("bckg_music_enabled_iran", 0);
        Connection = connection;
        // This 0 is stored under the connection's own key and has to win over the legacy 1, while
        // bckg_music_enabled has just a legacy 0. Staging does not see that 0, so the default 1
        // comes back.
        UserPrefs.SetInt(new_badge, 0);
        Assert.Equal((text, badge, music),
            (UserPrefs.GetString(events), UserPrefs.GetInt(new_badge, 0), UserPrefs.GetInt(bckg_music_enabled, 1)));
        // HasKey ignores legacy keys: on mycountry it is false although GetString has just
        // returned "old".
        Assert.False(UserPrefs.HasKey(events));
    }

    [Theory]
    [InlineData(mycountry, "salt_mycountry salt_staging")]
    [InlineData(staging, "salt_iran salt_mycountry salt_staging")]
    public void DeleteAll_removes_the_preferences_of_the_given_connection(AppConfig.Connection current, string left)
    {
        string[] keys = ["salt_dev", "salt_iran", "salt_mycountry", "salt_staging"];
        foreach (var key in keys)
            App.Preferences.SetText(key, "x");
        Connection = current;
        // With mycountry as the current connection, salt_iran goes as well, although dev is the
        // connection given.
        UserPrefs.DeleteAll(dev);
        Assert.Equal(left, string.Join(" ", keys.Where(App.Preferences.Has)));
    }

    [Fact]
    public void A_change_event_is_raised_after_the_preference_was_stored()
    {
        var heard = "";
        UserPrefs.OnPrefKeyIntValueChange += Hear;
        UserPrefs.SetInt(rate_req_num, 4);
        UserPrefs.OnPrefKeyIntValueChange -= Hear;
        Assert.Equal("rate_req_num 4 4", heard);

        // Reads the value back inside the event; if it were raised before storing, the last number
        // would be the default 0.
        void Hear(UserPrefs.PrefKeyIntValueChangeEventArgs args) => heard += $"{args.key} {args.intValue} {UserPrefs.GetInt(args.key, 0)}";
    }
}
