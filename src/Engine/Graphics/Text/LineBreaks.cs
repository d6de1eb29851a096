namespace Pellorin.Engine;

/// <summary>Finds positions where a line may end without a space, which is possible in Japanese and Chinese text.</summary>
static class LineBreaks
{
    /// <summary>Closing marks and small letters, which must not start a line.</summary>
    const string NeverFirst = "、。，．・：；！？」』）］｝〕〉》】’”…‥ー～々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.:;!?)]}%";

    /// <summary>Opening marks, which must not end a line.</summary>
    const string NeverLast = "「『（［｛〔〈《【‘“([{";

    /// <summary>Punctuation marks, and the particles and endings that close most Japanese phrases.</summary>
    const string PhraseEnds = "、。！？：…」』）はがをにでともへのやねよかてただるいうくすつむなら";

    /// <summary>Whether a line may end between two neighbouring characters although there is no space.</summary>
    public static bool IsAllowed(int before, int after) =>
        (IsIdeographic(before) || IsIdeographic(after)) && before != ' ' && after != ' '
        && !NeverLast.Contains((char)before) && !NeverFirst.Contains((char)after);

    /// <summary>
    /// Whether a reader of Japanese would pause between two characters: after a particle or an ending, before a word that is not written in
    /// hiragana.
    /// </summary>
    public static bool IsBetweenPhrases(int before, int after) =>
        PhraseEnds.Contains((char)before) && (before is 'を' or < 'ぁ' or > 'ゟ' || after is < 'ぁ' or > 'ゟ');

    /// <summary>Whether a character is Japanese or Chinese. Korean does not count, because it has spaces.</summary>
    static bool IsIdeographic(int character) =>
        character is >= 0x2e80 and < 0x3130 or >= 0x3190 and < 0xa000 or >= 0xf900 and < 0xfb00 or >= 0xff00 and < 0xffa0 or >= 0x20000
            and < 0x40000;
}
