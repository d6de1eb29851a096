/*
 * Checks how Localization chooses a language, loads its texts and formats numbers. The constructor
 * writes three small gettext catalogs into the session's folder, so they exist before a test calls
 * StartGame. The tests then work on the shared Localization.instance: number formats follow a new
 * locale at once, while texts are compared after FetchData has run. The catalogs differ on
 * purpose, so that a wrong language or a missing fallback to English shows up in the result.
 */
using System.Text;
using static Pellorin.Ui.Localization.Locales;

namespace Pellorin.Ui;

public class LocalizationTests : SessionTest
{
    static Localization Texts => Localization.instance!;

    public LocalizationTests()
    {
        // The # inside the color tag must survive, while the other two become {0} and {1}. A lone
        // brace is not a valid format string, and tip__3 is left out to make a gap in the numbered
        // keys.
        Ship(fa_IR, ("hello", "سلام"), ("score", "<color=#ff0000>#</color> از #"), ("brace", "{"), ("tip__1", "1"), ("tip__2", "2"),
            ("tip__4", "4"));
        Ship(en_US, ("hello", "Hello"), ("bye", "Bye"));
        Ship(de_DE, ("hello", "Hallo"));
    }

    void Ship(Localization.Locales locale, params (string, string)[] texts)
    {
        Directory.CreateDirectory(Path.Combine(Folder, "locale"));
        File.WriteAllBytes(Path.Combine(Folder, "locale", locale + ".mo"), Catalog(texts));
    }

    /// <summary>
    /// Returns a gettext catalog: a header, a table with the positions of the keys and texts, and the keys and texts themselves.
    /// </summary>
    static byte[] Catalog(params (string Key, string Text)[] texts)
    {
        // The keys come first and the texts second, so the first half of the table entries belongs
        // to the keys. The header takes 7 x 4 = 28 bytes, and a pair takes 16 bytes of entries.
        // With only hello/Hello, the contents start at 44 and the text lies at 50, after the six
        // bytes of the key and its zero.
        var (tables, contents) = (new List<int>(), new MemoryStream());
        foreach (var text in texts.Select(text => text.Key).Concat(texts.Select(text => text.Text)))
        {
            // The length leaves out the closing zero byte. The position must be taken before the
            // write below, which moves the end of the stream.
            tables.AddRange([Encoding.UTF8.GetByteCount(text), 28 + texts.Length * 16 + (int)contents.Length]);
            contents.Write(Encoding.UTF8.GetBytes(text + "\0"));
        }
        // The first number exceeds int.MaxValue, so its constant cast compiles only with
        // unchecked. The key table starts at 28, and the text table follows it after 8 bytes per
        // pair.
        int[] head = [unchecked((int)0x950412de), 0, texts.Length, 28, 28 + texts.Length * 8, 0, 0, .. tables];
        return [.. head.SelectMany(BitConverter.GetBytes), .. contents.ToArray()];
    }

    [Fact]
    public void A_text_is_filled_with_its_arguments_and_a_failure_shows_the_key()
    {
        StartGame();
        Assert.Equal("سلام", Texts.GetString("hello"));
        Assert.Equal("<color=#ff0000>{0}</color> از {1}", Texts.GetString("score"));
        Assert.Equal("<color=#ff0000>3</color> از 10", Texts.GetString("score", 3, 10));
        // One key has no text and the other a malformed one.
        foreach (var key in new[] { "missing", "brace" })
            Assert.Equal(key, Texts.GetString(key, 1));
        // The text has two placeholders but gets one argument, so formatting fails.
        Assert.Equal("score", Texts.GetString("score", 3));

        // Counting from 1 ends at 2 because tip__3 is missing, although tip__4 exists. Starting at
        // the gap finds nothing.
        Assert.True(Texts.GetIndexedKeysEndIndex("tip__", 1, out var end));
        Assert.Equal(2, end);
        Assert.False(Texts.GetIndexedKeysEndIndex("tip__", 3, out _));
    }

    /// <summary>
    /// Persian switches between two sets of digits, Arabic-Indic and extended, while English uses
    /// subscript digits for the extended form. Colon, comma and minus sign stay as they are.
    /// </summary>
    [Theory]
    [InlineData(fa_IR, "١٢:٠٥", "۱۲:۰۵", "-١,٢٣٤")]
    [InlineData(en_US, "12:05", "₁₂:₀₅", "-1,234")]
    public void Digits_follow_the_language(Localization.Locales locale, string number, string extended, string integral)
    {
        StartGame();
        Texts.locale = locale;
        Assert.Equal([number, extended, integral],
            [Texts.GetNumbers("12:05", false), Texts.GetNumbers("12:05", true), Texts.GetIntegralNumber(-1234, false)]);
    }

    /// <summary>
    /// No French catalog is shipped, so the separator must not depend on one.
    /// </summary>
    [Theory]
    [InlineData(fa_IR, "١٢٥٠٠", "١٢٬٥٠٠")]
    [InlineData(en_US, "12500", "12,500")]
    [InlineData(de_DE, "12500", "12.500")]
    [InlineData(fr_FR, "12500", "12\u00a0500")]
    public void Separators_in_large_numbers_follow_the_language(Localization.Locales locale, string plain, string grouped)
    {
        StartGame();
        Texts.locale = locale;
        Assert.Equal([plain, "×" + plain, grouped], [Kit.Number(12500), Kit.Times(12500), Kit.Grouped(12500)]);
    }

    /// <summary>
    /// A valid stored language wins over market and device. 7777 names no locale, although
    /// Enum.TryParse would accept such a number, and it leads to Persian even on a German device.
    /// Polish has no catalog and ends up as English.
    /// </summary>
    [Theory]
    [InlineData("", AppConfig.Market.Cafebazaar, "de-DE", fa_IR)]
    [InlineData("", AppConfig.Market.GooglePlay, "de-DE", de_DE)]
    [InlineData("", AppConfig.Market.GooglePlay, "pl", en_US)]
    [InlineData("en_US", AppConfig.Market.Cafebazaar, "de-DE", en_US)]
    [InlineData("7777", AppConfig.Market.GooglePlay, "de-DE", fa_IR)]
    public void Without_a_chosen_language_the_store_and_the_device_decide(string chosen, AppConfig.Market market, string device,
        Localization.Locales locale)
    {
        Device = new() { Locale = device };
        StartGame();
        // The preference and the market are set after the start, so reading the locale below must
        // still take them into account.
        Players.UserPrefs.SetString(Players.UserPrefs.prefKey.def_lang, chosen);
        Controller.market = market;
        Assert.Equal(locale, Texts.locale);
    }

    /// <summary>Texts that a language lacks are shown in English.</summary>
    [Theory]
    [InlineData(en_US, "Hello")]
    [InlineData(de_DE, "Hallo")]
    [InlineData(ja_JP, "Hello")]
    [InlineData(ar_SA, "Hello")]
    public void Without_a_server_a_new_language_applies_at_the_next_load(Localization.Locales locale, string hello)
    {
        StartGame();
        Texts.locale = locale;
        // No time passes before the texts are read, so this call must load them before it returns.
        Texts.FetchData(AppConfig.Connection.serverLess);
        Assert.Equal([hello, "Bye"], [Texts.GetString("hello"), Texts.GetString("bye")]);
        Assert.Equal([fa_IR, en_US, de_DE], Localization.Shipped);
        Assert.Equal(locale != ar_SA, Fonts.HasPersianDigits);
    }

    /// <summary>
    /// The client sends the hash of its cached texts to the server. It caches texts only if their hash is a valid file name, and uses them
    /// for one language only.
    /// </summary>
    [Theory]
    [InlineData("h1", "h1")]
    [InlineData("../../h1", "")]
    public void Texts_from_the_server_are_cached_for_the_next_session(string hash, string kept)
    {
        var asked = new List<string>();
        // Data is null if the client already holds the texts with this hash, so the second fetch
        // succeeds only if the cached file is used. A rejected hash was never stored, and the
        // texts are sent again.
        Server.Paths["player/localization"] = request =>
        {
            asked.Add(Encoding.UTF8.GetString(request.Body));
            return new LocalizationData { Hash = hash, Data = request["hash"] == hash ? null : Catalog(("hello", "درود")) };
        };
        StartGame();
        PassUntil(() => Texts.GetString("hello") == "درود");
        Assert.Equal(kept == "" ? 0 : 1, Directory.GetFiles(Folder, "*.localization", SearchOption.AllDirectories).Length);

        var loads = 0;
        // The handler is added after the first load, so it counts only the second one.
        Texts.LoadComplete += () => loads++;
        Texts.FetchData(AppConfig.Connection.local);
        PassUntil(() => loads == 1);
        Assert.Equal(["type=gettextThrift&lang=fa_IR&hash=&", $"type=gettextThrift&lang=fa_IR&hash={kept}&"], asked);
        // The server's texts contain no tips, so the tip comes from the shipped texts.
        Assert.Equal(["درود", "1"], [Texts.GetString("hello"), Texts.GetString("tip__1")]);

        // The cached Persian texts must not leak into English, which would show the Persian
        // greeting here.
        Texts.locale = en_US;
        Texts.FetchData(AppConfig.Connection.serverLess);
        Assert.Equal("Hello", Texts.GetString("hello"));
    }

    [Fact]
    public void Truncated_catalogs_are_rejected()
    {
        var whole = Catalog(("hello", "Hello"));
        // The loop leaves out the length that lacks only the final zero byte, because the table
        // lengths do not count that byte.
        for (var length = 0; length < whole.Length - 1; length++)
            Assert.Throws<InvalidDataException>(() => new EnhancedCatalog(whole.AsSpan(0, length)));
        Assert.Equal("Hello", new EnhancedCatalog(whole).GetString("hello"));
    }
}
