namespace Pellorin.Engine;

/// <summary>
/// Determines where a line of Japanese or Chinese text may end, because these languages do not separate words with spaces.
/// </summary>
static class LineBreaks
{
    /// <summary>The characters that must not start a line of Japanese or Chinese text: closing marks and small letters.</summary>
    const string NeverFirst = "、。，．・：；！？」』）］｝〕〉》】’”…‥ー～々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.:;!?)]}%";

    /// <summary>The characters that must not end a line of Japanese or Chinese text: opening marks, such as brackets.</summary>
    const string NeverLast = "「『（［｛〔〈《【‘“([{";

    /// <summary>The characters with which most Japanese phrases end: punctuation marks, particles and endings.</summary>
    const string PhraseEnds = "、。！？：…」』）はがをにでともへのやねよかてただるいうくすつむなら";

    /// <summary>Whether a line may end between two neighboring characters although there is no space between them.</summary>
    public static bool IsAllowed(int before, int after) =>
        (IsIdeographic(before) || IsIdeographic(after)) && before != ' ' && after != ' '
        && !NeverLast.Contains((char)before) && !NeverFirst.Contains((char)after);

    /// <summary>Whether a Japanese phrase ends between two neighboring characters, so that a reader would pause there.</summary>
    /// <remarks>
    /// This is the case after a punctuation mark or the particle を. After other particles and endings, it is the case before a word that is
    /// not written in hiragana.
    /// </remarks>
    public static bool IsBetweenPhrases(int before, int after) =>
        PhraseEnds.Contains((char)before) && (before is 'を' or < 'ぁ' or > 'ゟ' || after is < 'ぁ' or > 'ゟ');

    /// <summary>Whether a character belongs to Japanese or Chinese text, in which words are not separated by spaces.</summary>
    /// <remarks>False for Korean characters, because Korean text has spaces.</remarks>
    static bool IsIdeographic(int character) =>
        character is >= 0x2e80 and < 0x3130 or >= 0x3190 and < 0xa000 or >= 0xf900 and < 0xfb00 or >= 0xff00 and < 0xffa0 or >= 0x20000
            and < 0x40000;
}
