using System.Buffers;
using System.Text;
using System.Text.RegularExpressions;

namespace Pellorin.Core;

/// <summary>What players write, cleaned before others read it.</summary>
partial class Toolbox
{
    /// <summary>Parts the halves of a Persian word, and hides no word from the filter.</summary>
    const string HalfSpace = "\u200C";

    /// <summary>Printable ASCII, and what the game's languages are written with: their letters, and marks that no keyboard of theirs lacks.</summary>
    static readonly SearchValues<char> allowedLetters = SearchValues.Create(
    [
        .. HalfSpace, .. "¡¿«»‘’‚“”„…–—",
        .. Letters(' ', '~'), .. Letters('\u0600', '\u06FF'),
        .. Letters('À', 'ÿ').Where(char.IsLetter), .. "ŒœŸẞ",
        .. Letters('А', 'я'), .. "Ёё",
        .. Letters('\u3000', '〟'), .. Letters('ぁ', 'ヿ'), .. Letters('一', '鿿'), .. Letters('！', '～'), // Japanese
        .. Letters('ㄱ', 'ㆎ'), .. Letters('가', '힣'), // Korean
    ]);

    static Dictionary<string, string>? _filterDictionary;
    static string[]? opponentsKeywordsFilterForAds;

    static Toolbox() => App.Starting += () => (_filterDictionary, opponentsKeywordsFilterForAds) = (null, null);

    /// <summary>Listed words and their replacements, in the order of the file.</summary>
    public static Dictionary<string, string> filterDictionary => _filterDictionary ??= ReadFilterDictionary();

    /// <summary>Words by which the advert of a competing game is known.</summary>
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
                    text = Regex.Replace(text, string.Join(HalfSpace + "*", profanity.Select(letter => Regex.Escape($"{letter}"))), _ => filtered);
        return text;
    }

    /// <summary>Drops line breaks, emoji and all else that is no letter of the game's languages.</summary>
    public static string FilterWhiteList(string text)
    {
        if (!text.AsSpan().ContainsAnyExcept(allowedLetters))
            return text;
        var result = new StringBuilder(text.Length);
        foreach (var letter in text)
            if (allowedLetters.Contains(letter))
                result.Append(letter);
        return result.ToString();
    }

    /// <summary>Writes every yeh as in Persian, which some type on Arabic keyboards. Who plays in Arabic means his own.</summary>
    public static string FontCorrection(string text) =>
        Localization.instance?.locale == Localization.Locales.ar_SA ? text : text.Replace('\u064A', '\u06CC');

    static Dictionary<string, string> ReadFilterDictionary()
    {
        var result = new Dictionary<string, string>();
        foreach (var rule in ProfanitiesFilterData.Load(ResourceManager.GetTextAsset("profanities-filter-data"))?.profanitiesFilter ?? [])
            if (rule.profanity == "" || !result.TryAdd(rule.profanity, rule.filtered))
                Qeltlogger.LogWarning($"profanities-filter-data: the rule for \"{rule.profanity}\" is ignored: it is empty or stands there twice.");
        return result;
    }
}
