/*
 * Checks the helper functions of Toolbox with tables of inputs and expected results: escaping and
 * links, time and version formats, addresses and phone numbers, compression, shuffling, and text
 * correction. The tests derive from GameTest because some helpers write warnings to the game's log
 * or read filters from the content folder. LogLines returns what the current test has logged, and
 * Start can switch to another content folder.
 */
namespace Pellorin.Core;

public sealed class ToolboxTests : GameTest
{
    [Theory]
    [InlineData("x y", "x+y")]
    [InlineData("é@", "%c3%a9%40")]
    [InlineData("a(b)*c~d-e_f.g", "a(b)*c~d-e_f.g")]
    [InlineData("1+1=2&'\"`%\n\u007f", "1%2b1%3d2%26%27%22%60%25%0a%7f")]
    [InlineData("سلام", "%d8%b3%d9%84%d8%a7%d9%85")]
    public void Form_values_are_escaped_as_the_server_expects(string value, string escaped)
    {
        // Each pair ends with "&", the last one too. Spaces become "+", hexadecimal digits are in
        // lower case, and ( ) * ~ - _ . stay as they are.
        Assert.Equal($"a=1&b={escaped}&", Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["a"] = "1", ["b"] = value }));
        Assert.Equal($"a=1&b={value}&", Toolbox.ConvertDicToKeyValueString(new() { ["a"] = "1", ["b"] = value }));
        // Unescaping must restore the exact value. This works for "1+1" because a real plus sign
        // is sent as %2b, while a bare "+" is read as a space.
        Assert.Equal(value, Toolbox.TryToUnescapeURL(escaped));
    }

    /// <summary>
    /// A second "?" ends the parameters, so "b=2" is dropped. A link without a query, or with an
    /// incomplete escape, gives an empty dictionary and a warning instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("sobrel://visit?a=1&b=x+y%21", "a=1,b=x y!", null)]
    [InlineData("sobrel://visit?a=1?b=2", "a=1", null)]
    [InlineData("sobrel://visit", "", "WARN | Something wrong happend in creating uri")]
    [InlineData("sobrel://visit?pin=%4", "", "WARN | A link has a \"%\" without two digits.")]
    public void Query_parameters_are_read_from_links(string link, string pairs, string? warning)
    {
        Assert.Equal(pairs, string.Join(',', Toolbox.ConvertQueryStringToDic(link).Select(pair => $"{pair.Key}={pair.Value}")));
        // Null stands for an empty log, so links that are read normally must not cause a warning.
        Assert.Equal(warning, LogLines().FirstOrDefault());
    }

    /// <summary>
    /// Unlike a bad escape, a name without "=", a repeated name and a text that is no link throw,
    /// so callers have to expect exceptions. Their exact type is left open.
    /// </summary>
    [Theory]
    [InlineData("sobrel://visit?a")]
    [InlineData("sobrel://visit?a=1&a=2")]
    [InlineData("no link")]
    public void Reading_the_query_of_a_broken_link_throws(string link) =>
        Assert.ThrowsAny<Exception>(() => Toolbox.ConvertQueryStringToDic(link));

    /// <summary>
    /// Negative times are shown as zero. The hours appear from 3600 seconds on, and from 86400 on a
    /// text key is used. 90000 seconds are one day and one hour, so the key with hours is chosen.
    /// </summary>
    [Theory]
    [InlineData(-3600, "00:00")]
    [InlineData(59, "00:59")]
    [InlineData(3599, "59:59")]
    [InlineData(3600, "01:00:00")]
    [InlineData(86399, "23:59:59")]
    [InlineData(86400, "countdown_format_days")]
    [InlineData(90000, "countdown_format_days_hours")]
    public void The_format_of_a_countdown_depends_on_the_remaining_time(int seconds, string text) =>
        Assert.Equal(text, Toolbox.ConvertToTimeFormat(seconds));

    /// <summary>
    /// 200000 seconds are two days and more than seven hours, but only the days are named.
    /// </summary>
    [Theory]
    [InlineData(59, "time_format_less_than_a_minute")]
    [InlineData(3599, "time_format_minute")]
    [InlineData(86399, "time_format_hour")]
    [InlineData(200000, "countdown_format_days")]
    public void Approximate_times_name_only_the_largest_unit(int seconds, string text) =>
        Assert.Equal(text, Toolbox.ConvertToApproximateTimeFormat(seconds));

    /// <summary>
    /// 1.12.3 gives 1 * 10000 + 12 * 100 + 3 = 11203. A fourth number is ignored and a blank
    /// version gives 0, but fewer than three parts or a part that is no number throws.
    /// </summary>
    [Theory]
    [InlineData("1.12.3", 11203)]
    [InlineData("2.3.4.99", 20304)]
    [InlineData(" ", 0)]
    [InlineData("1.2", null)]
    [InlineData("1.2.x", null)]
    public void A_version_code_combines_the_first_three_numbers_of_a_version(string version, int? code)
    {
        if (code == null)
            Assert.Throws<FormatException>(() => Toolbox.GetVersionCode(version));
        else
            Assert.Equal(code, Toolbox.GetVersionCode(version));
    }

    /// <summary>
    /// Quoted names, addresses in brackets and international domains are accepted. The case with a
    /// final line break matters because "$" in a .NET pattern also matches just before one.
    /// </summary>
    [Theory]
    [InlineData("rovi@pellorin.example", true)]
    [InlineData("R.o-v'i+1@a_b.c.Museum", true)]
    [InlineData("\"rovi the first\"@pellorin.example", true)]
    [InlineData("rovi@[10.0.0.1]", true)]
    [InlineData("rovi@bücher.example", true)]
    [InlineData("a@b.co", true)]
    [InlineData("rovi@pellorin.example\n", false)]
    [InlineData("ro..vi@pellorin.example", false)]
    [InlineData(".rovi@pellorin.example", false)]
    [InlineData("rovi.@pellorin.example", false)]
    [InlineData("rovi@pellorin", false)]
    [InlineData("rovi@pellorin.e", false)]
    [InlineData("rovi@-pellorin.example", false)]
    [InlineData("rovi@", false)]
    [InlineData("rovi", false)]
    [InlineData("", false)]
    public void Only_valid_email_addresses_are_accepted(string address, bool isValid) =>
        Assert.Equal(isValid, Toolbox.ValidateEmailAddress(address));

    /// <summary>
    /// Eleven ASCII digits beginning with 09 are required. Persian digits are refused here, so
    /// typed numbers have to go through ToPhoneNumber first.
    /// </summary>
    [Theory]
    [InlineData("09123456789", true)]
    [InlineData("0912345678", false)]
    [InlineData("091234567890", false)]
    [InlineData("08123456789", false)]
    [InlineData("09123456789\n", false)]
    [InlineData("۰۹۱۲۳۴۵۶۷۸۹", false)]
    public void Only_Iranian_mobile_phone_numbers_are_accepted(string number, bool isValid) =>
        Assert.Equal(isValid, Toolbox.IsValidPhoneNumber(number));

    /// <summary>
    /// Persian digits become ASCII digits, separators are dropped, and +98 turns into a leading 0.
    /// The second number contains 98 too, but not directly after the "+", so it keeps its country
    /// code.
    /// </summary>
    [Theory]
    [InlineData("+۹۸ (912) 123-4567", "09121234567")]
    [InlineData("+1 989 123 4567", "+19891234567")]
    public void Phone_numbers_keep_their_country_code_unless_they_are_Iranian(string typed, string number) =>
        Assert.Equal(number, Toolbox.ToPhoneNumber(typed));

    /// <summary>
    /// Group 0 means that the player takes no part: the name does not begin with "player-", or what
    /// follows is not a number.
    /// </summary>
    [Theory]
    [InlineData("player-1237", 1)]
    [InlineData("player-1238", 2)]
    [InlineData("player-", 0)]
    [InlineData("player-7b", 0)]
    [InlineData("Rovi7", 0)]
    public void Players_with_generated_names_are_divided_into_two_test_groups(string name, int group) =>
        Assert.Equal(group, Toolbox.GetPasswordUsabilityFromABTest(name));

    [Fact]
    public void Gzip_restores_compressed_data_and_rejects_damaged_data()
    {
        var packed = Toolbox.GZipCompress([.. Enumerable.Range(0, 10_000).Select(i => (byte)(i * i >> 3))]);
        Assert.True(Toolbox.IsGZipHeader(packed));
        Assert.Equal(10_000, Toolbox.GZipDecompress(packed).Length);
        Assert.Throws<InvalidDataException>(() => Toolbox.GZipDecompress([1, 2, 3, 4]));
        // Without its last 20 bytes the data lacks the checksum and length that end a gzip stream.
        // This must throw rather than return a shorter result.
        Assert.Throws<InvalidDataException>(() => Toolbox.GZipDecompress(packed[..^20]));
    }

    [Fact]
    public void Shuffling_with_the_same_seed_gives_the_same_order()
    {
        int[] Shuffled(int seed)
        {
            // ShuffleList reorders the list it is given, so each call needs a new one.
            var list = Enumerable.Range(0, 20).ToArray();
            Toolbox.ShuffleList(list, new Random(seed));
            return list;
        }

        Assert.Equal(Shuffled(7), Shuffled(7));
        Assert.NotEqual(Shuffled(7), Shuffled(8));
        // Sorting brings back 0 to 19, so shuffling neither loses nor repeats an element.
        Assert.Equal(Enumerable.Range(0, 20), Shuffled(7).Order());
    }

    /// <summary>
    /// A space goes before each inner capital and the first letter is raised. The way back undoes
    /// both, so the two functions must stay in step.
    /// </summary>
    [Theory]
    [InlineData("helloWorldAgain", "Hello World Again")]
    [InlineData("h", "H")]
    public void Names_are_converted_between_code_form_and_display_form(string general, string display)
    {
        Assert.Equal(display, Toolbox.ConvertToDisplayName(general));
        Assert.Equal(general, Toolbox.ConvertToGeneralName(display));
    }

    /// <summary>The expected texts are in the order of display, from left to right.</summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("Level 12", "12 Level")]
    [InlineData("abc123", "abc123")]
    [InlineData("س", "\uFEB1")]
    [InlineData("سلام", "\uFEE1\uFE8E\uFEE0\uFEB3")]
    [InlineData("یک باغ", "\uFECD\uFE8E\uFE91 \uFB8F\uFEF3")]
    [InlineData("\u064A\u0643", "\uFB8F\uFEF3")] // The same word, typed on an Arabic keyboard.
    [InlineData("می\u200Cرود", "\uFEA9\uFEED\uFEAD\uFEF0\uFEE3")]
    [InlineData("۲۵ (باغ)", ")\uFECD\uFE8E\uFE91( ۲۵")]
    public void Persian_letters_are_joined_and_put_into_display_order(string text, string display) =>
        Assert.Equal(display, Toolbox.PersianFixer(text));

    [Theory]
    [InlineData("", false)]
    [InlineData("Hello :) 12", false)]
    [InlineData("Hello ب", true)]
    public void Texts_with_a_Persian_letter_count_as_Persian(string text, bool isPersian) =>
        Assert.Equal(isPersian, Toolbox.IsTextPersian(text));

    /// <summary>
    /// Line breaks and tabs vanish without leaving a space, but ordinary spaces around removed
    /// characters stay, hence the two at the end of "abc  ". The zero-width non-joiner survives
    /// inside Persian words, and Arabic letter forms become Persian ones. A swear word turns into
    /// four asterisks whatever its length.
    /// </summary>
    [Theory]
    [InlineData("\U0001F600\U0001F600", "")]
    [InlineData("a\r\nb\tc", "abc")]
    [InlineData("علي", "علی")]
    [InlineData("Schön, ¿qué? «Œuvre» Ærø", "Schön, ¿qué? «Œuvre» Ærø")]
    [InlineData("Ёлка! やった、ゲーム！々 안녕 ㅋㅋ", "Ёлка! やった、ゲーム！々 안녕 ㅋㅋ")]
    [InlineData("\u202Eabc\u200D ÷ ☃", "abc  ")]
    [InlineData("Cafe\u0301\u00A0! и\u0306", "Cafe\u0301\u00A0! и\u0306")]
    [InlineData("n.º 1, № 2, 3 × 4 €, 20 °C", "n.º 1, № 2, 3 × 4 €, 20 °C")]
    [InlineData("می\u200Cروم خانه", "می\u200Cروم خانه")]
    [InlineData("what the fuck", "what the ****")]
    [InlineData("بی\u200Cشعور", "****")]
    public void Unsupported_characters_and_swear_words_are_removed_from_chat_messages(string text, string shown) =>
        Assert.Equal(shown, Toolbox.ChatMessageCorrection(text));

    [Fact]
    public void The_shipped_word_filters_are_read_without_errors()
    {
        Assert.NotEmpty(Toolbox.filterDictionary);
        Assert.NotEmpty(Toolbox.OpponentsKeywordsFilterForAds);
        // The log is read last, so that it covers the use of both filters.
        Assert.Empty(LogLines());
    }

    [Fact]
    public void Broken_word_filters_are_logged_by_name_and_leave_texts_unchanged()
    {
        Assert.Null(ProfanitiesFilterData.Load("<ProfanitiesFilterData>"u8.ToArray()));
        Assert.Null(OpponentsKeywordsFilterForAdsData.Load("words"u8.ToArray()));
        // In "WARN | name ..." the third word, at index 2, is the first word of the message, which
        // names the filter.
        Assert.Equal(["profanities-filter-data", "opponents-keywords-filter-for-ads"], LogLines().Select(line => line.Split(' ')[2]));

        // The restart uses a folder other than the shipped content. Without a filter the word
        // passes unchanged, where the shipped one would give asterisks.
        Start(contentFolder: Path.GetTempPath());
        Assert.Equal("fuck", Toolbox.ChatMessageCorrection("fuck"));
    }
}
