using System.Buffers;
using System.Text;
using System.Text.RegularExpressions;

namespace Pellorin.Core;

/// <summary>
/// Helper methods that the whole game shares. This part of the class cleans texts that players have written, before other players can read
/// them.
/// </summary>
partial class Toolbox
{
    /// <summary>The invisible character that separates the two parts of a Persian word without a visible space.</summary>
    /// <remarks>Players could also hide a forbidden word with it, so the word filter ignores it.</remarks>
    const string HalfSpace = "\u200C";

    /// <summary>The characters that may appear in texts by players.</summary>
    /// <remarks>These are the printable ASCII characters, and the letters and usual punctuation marks of the game's languages.</remarks>
    static readonly SearchValues<char> allowedCharacters = SearchValues.Create(
    [
        .. HalfSpace, .. "\u00A0¡¿«»‘’‚“”„…–—ªº°·×€№",
        .. Letters(' ', '~'), .. Letters('\u0600', '\u06FF'),
        .. Letters('À', 'ÿ').Where(char.IsLetter), .. "ŒœŸẞ",
        .. "\u0300\u0301\u0302\u0303\u0306\u0308\u030A\u0327", // Accents can also follow their letter as separate characters.
        .. Letters('А', 'я'), .. "Ёё",
        .. Letters('\u3000', '〟'), .. Letters('ぁ', 'ヿ'), .. Letters('一', '鿿'), .. Letters('！', '～'), // Japanese
        .. Letters('ㄱ', 'ㆎ'), .. Letters('가', '힣'), // Korean
    ]);

    static Dictionary<string, string>? _filterDictionary;
    static string[]? opponentsKeywordsFilterForAds;

    static Toolbox() => App.Starting += () => (_filterDictionary, opponentsKeywordsFilterForAds) = (null, null);

    /// <summary>The words that must not appear in texts by players, with the replacement for each.</summary>
    /// <remarks>The words are replaced in this order.</remarks>
    public static Dictionary<string, string> filterDictionary => _filterDictionary ??= ReadFilterDictionary();

    /// <summary>The keywords that identify adverts for competing games.</summary>
    public static string[] OpponentsKeywordsFilterForAds => opponentsKeywordsFilterForAds ??=
        OpponentsKeywordsFilterForAdsData.Load(ResourceManager.GetTextAsset("opponents-keywords-filter-for-ads"))?.filterKeywords ?? [];

    static IEnumerable<char> Letters(char first, char last) => Enumerable.Range(first, last - first + 1).Select(code => (char)code);

    public static string ChatMessageCorrection(string text) => ProfanityFilter(text);

    public static string ProfanityFilter(string text)
    {
        text = FontCorrection(FilterWhiteList(text));
        foreach (var (profanity, filtered) in filterDictionary)
            text = text.Replace(profanity, filtered);
        if (text.Contains(HalfSpace))
            foreach (var (profanity, filtered) in filterDictionary)
                if (text.Replace(HalfSpace, "").Contains(profanity))
                    text = Regex.Replace(text, string.Join(HalfSpace + "*", profanity.Select(letter => Regex.Escape($"{letter}"))),
                        _ => filtered);
        return text;
    }

    /// <summary>Removes line breaks, emoji and all other characters that the game's languages do not use.</summary>
    public static string FilterWhiteList(string text)
    {
        if (!text.AsSpan().ContainsAnyExcept(allowedCharacters))
            return text;
        var result = new StringBuilder(text.Length);
        foreach (var letter in text)
            if (allowedCharacters.Contains(letter))
                result.Append(letter);
        return result.ToString();
    }

    /// <summary>
    /// Replaces the Arabic letter yeh with the Persian one in a text, because some Persian players type on Arabic keyboards.
    /// </summary>
    /// <remarks>Changes nothing if the game's language is Arabic.</remarks>
    public static string FontCorrection(string text) =>
        Localization.instance?.locale == Localization.Locales.ar_SA ? text : text.Replace('\u064A', '\u06CC');

    static Dictionary<string, string> ReadFilterDictionary()
    {
        var result = new Dictionary<string, string>();
        foreach (var rule in ProfanitiesFilterData.Load(ResourceManager.GetTextAsset("profanities-filter-data"))?.profanitiesFilter ?? [])
            if (rule.profanity == "" || !result.TryAdd(rule.profanity, rule.filtered))
                Qeltlogger.LogWarning(
                    $"profanities-filter-data: the rule for \"{rule.profanity}\" is ignored: it is empty or stands there twice.");
        return result;
    }
}
