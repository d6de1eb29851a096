using System.Text.RegularExpressions;

namespace Pellorin.Ui;

/// <summary>Checks the shipped texts of all languages.</summary>
public partial class CatalogContentTests
{
    static readonly EnhancedCatalog persian = Read("fa_IR"), english = Read("en_US");

    static EnhancedCatalog Read(string locale) =>
        new(File.ReadAllBytes(Path.Combine(new Engine.Platform().ContentFolder, "locale", locale + ".mo")));

    [Fact]
    public void Every_building_item_and_text_key_has_a_text_in_English_and_Persian()
    {
        var keys = Enum.GetNames<MapElement.Type>().Concat(Enum.GetNames<Resource.Type>()).Where(name => name != "none")
            .Concat(new[] { 401, 405, 410, 412, 500, 503 }.Select(status => "response_" + status))
            .Concat(Enum.GetNames<ListButtonData.Type>().Select(type => "button_text_" + type))
            .Concat(new[] { "response_", "insert_phone_failed_", "confirmation_code_failed_" }
                .SelectMany(start => new[] { 400, 403, 404, 406, 409 }.Select(refusal => start + refusal)))
            .Concat(Enum.GetNames<Localization.Locales>().Where(name => name != "none"))
            // second_background_hide_button is the name of a formula, not of a text.
            .Concat(GameCode.Strings().Where(text => TextKey().IsMatch(text) && text != "second_background_hide_button"))
            .Concat(persian.Keys).Concat(english.Keys).Distinct();
        Assert.Equal([], keys.Where(key => !persian.HasValueForKey(key) || !english.HasValueForKey(key)));
    }

    /// <summary>Other languages may lack texts, but must not have texts with a key that English does not know.</summary>
    [Fact]
    public void Every_translation_has_the_arguments_and_tags_of_the_English_text() =>
        Assert.Equal([], from language in Localization.Shipped
                         let texts = Read(language.ToString())
                         from key in texts.Keys
                         where key != "" && (!english.HasValueForKey(key) || !texts.HasValueForKey(key) || !Marks(texts, key)
                             .SequenceEqual(Marks(english, key)))
                         select $"{language}: {key}");

    /// <summary>Returns the tags of a text and the numbers of its arguments: "#" is the next argument, "{0}" the first one.</summary>
    static IEnumerable<string> Marks(EnhancedCatalog texts, string key)
    {
        var next = 0;
        return Mark().Matches(texts.GetString(key)).Select(mark => mark.Value == "#" ? $"{{{next++}}}" : mark.Value).Order();
    }

    [GeneratedRegex("<[^>]*>|#|[{].*?[}]|[{}]")]
    private static partial Regex Mark();

    [GeneratedRegex("^([a-z0-9]+_)+(title|message|button|desc)(_[0-9]+)?$")]
    private static partial Regex TextKey();
}
