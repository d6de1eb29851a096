/*
 * Checks how settings are read from XML, which links a market gets, and how moderators and servers
 * are compared. Load without an argument reads the shipped configuration, while Read wraps a few
 * elements into a root element for a test of its own. Problems in the file do not throw but appear
 * in the log, so the tests compare LogLines together with the settings.
 */
using System.Text;
using static Pellorin.Core.AppConfig;

namespace Pellorin.Core;

public sealed class AppConfigTests : GameTest
{
    /// <summary>
    /// The name of the root element is arbitrary, because Load does not depend on it.
    /// </summary>
    static AppConfig Read(string elements) => Load(Encoding.UTF8.GetBytes($"<anyName>{elements}</anyName>"));

    [Fact]
    public void The_shipped_configuration_is_complete()
    {
        var config = Load();

        // An empty log shows that each element of the shipped file was recognized and could be
        // read.
        Assert.Empty(LogLines());
        Assert.Equal((Connection.local, Market.Cafebazaar), (config.connection, config.market));
        Assert.Equal(1.5f, config.load_http_request_timeout_multiplier);
        // Each connection needs at least one server, and each store or rating link the placeholder
        // that is later replaced by the id of the app.
        Assert.All(Enum.GetValues<Connection>(), connection => Assert.Contains(config.base_url, server => server.connection == connection));
        Assert.All([config.js_script_key, config.js_script_cache_key], key => Assert.Matches("^[A-Za-z0-9]{32}$", key));
        Assert.All(config.urls.Where(link => link.Key.StartsWith("store_") || link.Key.StartsWith("rate_")),
            link => Assert.Contains("[appId]", link.Value));
    }

    [Fact]
    public void Unreadable_settings_keep_their_defaults_and_all_others_are_applied()
    {
        // The connection comes after the ID that depends on it, so the choice of "abc" must not
        // depend on the order of the elements.
        var config = Read("""
            <network_retry_count>many</network_retry_count> <market>Corner</market> <nothing/>
            <developmentMode>true</developmentMode>
            <metrix_android_appID><appID connection="dev">abc</appID></metrix_android_appID> <connection>dev</connection>
            """);

        // 0 and Cafebazaar are the defaults of the two unreadable settings, and the empty text is
        // that of an ID that is not in the file.
        Assert.Equal((0, Market.Cafebazaar, true, "abc", ""),
            (config.network_retry_count, config.market, config.developmentMode, config.metrix_android, config.onesignal_appID));
        Assert.Equal(
        [
            "ERROR | app-data: network_retry_count is ignored: The input string 'many' was not in a correct format.",
            "ERROR | app-data: market is ignored: \"Corner\" is no Market", "ERROR | app-data: nothing is ignored: no such setting",
        ], LogLines());
    }

    [Fact]
    public void A_broken_configuration_file_gives_the_default_settings()
    {
        // The text breaks off within the closing tag. Myket has been read by then, but the result
        // still has the default market.
        Assert.Equal(Market.Cafebazaar, Load("<app-data><market>Myket</"u8.ToArray()).market);
        Assert.StartsWith("ERROR | app-data cannot be read:", Assert.Single(LogLines()));
    }

    [Fact]
    public void A_missing_encryption_key_of_the_script_program_is_reported_by_name()
    {
        // Only the first of the two keys is given, so the message has to name the other one.
        var config = Read("<js_script_key>abc</js_script_key>");
        Assert.Contains("js_script_cache_key", Assert.Throws<InvalidOperationException>(config.RequireKeys).Message);
    }

    /// <summary>
    /// Variants of a market share the links of their store, so GooglePlayZarinPal uses those of
    /// GooglePlay. Disabled and the undefined value 99 show the fallback, which differs for the two
    /// links: Cafebazaar for the store, GooglePlay for the rating.
    /// </summary>
    [Theory]
    [InlineData(Market.Disabled, "Cafebazaar", "GooglePlay")]
    [InlineData(Market.GooglePlay, "GooglePlay", "GooglePlay")]
    [InlineData(Market.Cafebazaar, "Cafebazaar", "Cafebazaar")]
    [InlineData(Market.Myket, "Myket", "Myket")]
    [InlineData(Market.CanDo, "CanDo", "CanDo")]
    [InlineData(Market.Sibche, "Sibche", "Sibche")]
    [InlineData(Market.AppStore, "AppStore", "AppStore")]
    [InlineData(Market.IA, "IA", "IA")]
    [InlineData(Market.Aptoide, "Aptoide", "Aptoide")]
    [InlineData(Market.TelegramCafebazaar, "Cafebazaar", "Cafebazaar")]
    [InlineData(Market.Parsian, "GooglePlay", "GooglePlay")]
    [InlineData(Market.TelegramParsian, "GooglePlay", "GooglePlay")]
    [InlineData(Market.SibappZarinPal, "Sibapp", "Sibapp")]
    [InlineData(Market.WebView, "AppStore", "AppStore")]
    [InlineData(Market.MicrosoftStore, "MicrosoftStore", "MicrosoftStore")]
    [InlineData(Market.MicrosoftStoreZarinPal, "MicrosoftStore", "MicrosoftStore")]
    [InlineData(Market.GooglePlayZarinPal, "GooglePlay", "GooglePlay")]
    [InlineData(Market.AnardoniZarinPal, "Anardoni", "Anardoni")]
    [InlineData(Market.SibcheZarinPal, "Sibche", "Sibche")]
    [InlineData(Market.AppStoreZarinPal, "AppStore", "AppStore")]
    [InlineData(Market.BrackwynGooglePlay, "GooglePlay", "GooglePlay")]
    [InlineData(Market.BrackwynGooglePlayZarinPal, "GooglePlay", "GooglePlay")]
    [InlineData((Market)99, "Cafebazaar", "GooglePlay")]
    public void Each_market_has_its_own_store_and_rating_links(Market market, string store, string rating)
    {
        var config = Load();
        config.market = market;

        // Each link gets its own name as its address, so the result shows which one was chosen and
        // that [appId] was replaced.
        foreach (var name in (string[])["store_" + store, "rate_" + rating, "telegram_ios", "telegram_en"])
            config.urls[name] = name + "?id=[appId]";

        Assert.Equal($"store_{store}?id=com.orvik.pellorin", config.GetStoreURL());
        Assert.Equal($"rate_{rating}?id=com.orvik.pellorin", config.GetRateURL());
        // Only AppStore itself leads to the iOS link. AppStoreZarinPal and WebView share its store
        // links but get telegram_en.
        Assert.StartsWith(market == Market.AppStore ? "telegram_ios" : "telegram_en", config.GetSpecificURL("telegram"));
    }

    [Fact]
    public void An_unknown_link_throws_an_error_that_contains_its_name() =>
        Assert.Contains("nowhere", Assert.Throws<ArgumentException>(() => Load().GetURL("nowhere")).Message);

    /// <summary>
    /// Upper and lower case matter in both the name and the password.
    /// </summary>
    [Theory]
    [InlineData("rovi", "open sesame", true)]
    [InlineData("rovi", "Open sesame", false)]
    [InlineData("Rovi", "open sesame", false)]
    [InlineData("", "open sesame", false)]
    public void Only_the_moderators_password_makes_a_moderator(string user, string password, bool isModerator)
    {
        // For the empty name the configured name is empty as well. The two are then equal and the
        // password is right, but the result must still be false.
        var config = new AppConfig { moderator_user = user == "" ? "" : "rovi", moderator_pass = PasswordDigest.Make("open sesame") };
        Assert.Equal(isModerator, config.IsModerator(user, password));
    }

    /// <summary>
    /// A malformed digest has to give false and not an exception. The first case is the password
    /// itself, which must not match as plain text.
    /// </summary>
    [Theory]
    [InlineData("open sesame")]
    [InlineData("x:y:z")]
    [InlineData("1:***:z")]
    [InlineData("")]
    public void An_invalid_digest_matches_no_password(string digest) => Assert.False(PasswordDigest.Matches("open sesame", digest));

    [Fact]
    public void Servers_are_equal_if_their_address_and_host_are_equal()
    {
        Assert.Equal("staging::u::(host=h)", new ServerConnectionInfo(Connection.staging, "u", "h").ToString());
        // A blank host counts as no host, so these two are equal, while "h" makes a difference.
        Assert.Equal(new ServerConnectionInfo(Connection.staging, "u", " "), new(Connection.staging, "u"));
        Assert.NotEqual(new ServerConnectionInfo(Connection.staging, "u", "h"), new(Connection.staging, "u"));
    }
}
