using System.Buffers;
using System.Text;
using System.Text.RegularExpressions;

namespace Pellorin.Core;

/// <summary>What players write, cleaned before others read it.</summary>
partial class Toolbox
{
    /// <summary>Parts the halves of a Persian word, and hides no word from the filter.</summary>
    const string HalfSpace = "\u200C";

    /// <summary>Persian letters with their half-space, and printable ASCII.</summary>
    static readonly SearchValues<char> allowedLetters = SearchValues.Create(
        [.. Enumerable.Range(' ', '~' - ' ' + 1).Concat(Enumerable.Range(0x600, 0x100)).Append(HalfSpace[0]).Select(code => (char)code)]);

    static Dictionary<string, string>? _filterDictionary;
    static string[]? opponentsKeywordsFilterForAds;

    static Toolbox() => App.Starting += () => (_filterDictionary, opponentsKeywordsFilterForAds) = (null, null);

    /// <summary>Listed words and their replacements, in the order of the file.</summary>
    public static Dictionary<string, string> filterDictionary => _filterDictionary ??= ReadFilterDictionary();

    /// <summary>Words by which the advert of a competing game is known.</summary>
    public static string[] OpponentsKeywordsFilterForAds => opponentsKeywordsFilterForAds ??=
        OpponentsKeywordsFilterForAdsData.Load(ResourceManager.GetTextAsset("opponents-keywords-filter-for-ads"))?.filterKeywords ?? [];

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

    /// <summary>Drops line breaks, emoji and all else that is neither Persian nor printable ASCII.</summary>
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

    /// <summary>Writes every yeh as in Persian.</summary>
    public static string FontCorrection(string text) => text.Replace('\u064A', '\u06CC');

    static Dictionary<string, string> ReadFilterDictionary()
    {
        var result = new Dictionary<string, string>();
        foreach (var rule in ProfanitiesFilterData.Load(ResourceManager.GetTextAsset("profanities-filter-data"))?.profanitiesFilter ?? [])
            if (rule.profanity == "" || !result.TryAdd(rule.profanity, rule.filtered))
                Qeltlogger.LogWarning($"profanities-filter-data: the rule for \"{rule.profanity}\" is ignored: it is empty or stands there twice.");
        return result;
    }
}
