/*
 * Compares the English and Persian catalogs with the keys that the game can ask for. Keys come
 * from enum names, status codes, string literals in the compiled game and the catalogs themselves.
 * Each test collects the offending keys and expects none, so a failure lists them.
 */
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;

namespace Pellorin.Ui;

/// <summary>The shipped texts.</summary>
public partial class CatalogTests
{
    static readonly EnhancedCatalog persian = Read("fa_IR"), english = Read("en_US");

    static EnhancedCatalog Read(string locale) =>
        new(File.ReadAllBytes(Path.Combine(new Engine.Platform().ContentFolder, "locale", locale + ".mo")));

    [Fact]
    public void Every_kind_item_and_key_of_the_code_has_a_text_in_both_languages()
    {
        // Keys that are joined at run time are no literals in the assembly, so they are built here
        // in the same way, such as "response_" + 404.
        var keys = Enum.GetNames<MapElement.Type>().Concat(Enum.GetNames<Resource.Type>()).Where(name => name != "none")
            .Concat(new[] { 401, 405, 410, 412, 500, 503 }.Select(status => "response_" + status))
            .Concat(Enum.GetNames<ListButtonData.Type>().Select(type => "button_text_" + type))
            .Concat(new[] { "response_", "insert_phone_failed_", "confirmation_code_failed_" }
                .SelectMany(start => new[] { 400, 403, 404, 406, 409 }.Select(refusal => start + refusal)))
            .Concat(Enum.GetNames<Localization.Locales>().Where(name => name != "none"))
            .Concat(StringsOfTheGame().Where(text => TextKey().IsMatch(text) && text != "second_background_hide_button")) // a formula
            .Concat(persian.Keys).Concat(english.Keys).Distinct();
        Assert.Equal([], keys.Where(key => !persian.HasValueForKey(key) || !english.HasValueForKey(key)));
    }

    [Fact]
    public void Both_languages_take_the_same_arguments() =>
        Assert.Equal([], persian.Keys.Where(key => key != "" && CountArguments(persian, key) != CountArguments(english, key)));

    /// <summary>
    /// Each "#" in a text stands for one argument.
    /// </summary>
    static int CountArguments(EnhancedCatalog texts, string key) => texts.GetString(key).Count(letter => letter == '#');

    /// <summary>All that stands in quotation marks in the game's code.</summary>
    static IEnumerable<string> StringsOfTheGame()
    {
        // The file stays open while the caller enumerates, and closes when the enumeration ends.
        using var file = new PEReader(File.OpenRead(typeof(Localization).Assembly.Location));
        var reader = file.GetMetadataReader();
        // The default handle starts the walk through the heap of string literals, and a nil handle
        // ends it.
        for (var handle = reader.GetNextHandle(default(UserStringHandle)); !handle.IsNil; handle = reader.GetNextHandle(handle))
            yield return reader.GetUserString(handle);
    }

    /// <summary>
    /// Matches "yes_button" and "shop_title_2", but neither "title" nor "Shop_title".
    /// </summary>
    [GeneratedRegex("^([a-z0-9]+_)+(title|message|button|desc)(_[0-9]+)?$")]
    private static partial Regex TextKey();
}
