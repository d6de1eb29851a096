namespace Pellorin.Engine;

/// <summary>Where a line may end without a space: between Japanese or Chinese letters.</summary>
static class LineBreaks
{
    /// <summary>Closing marks and small letters stand at no line's beginning.</summary>
    const string NeverFirst = "、。，．・：；！？」』）］｝〕〉》】’”…‥ー～々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.:;!?)]}%";

    /// <summary>Opening marks stand at no line's end.</summary>
    const string NeverLast = "「『（［｛〔〈《【‘“([{";

    /// <summary>Marks, and the particles and endings with which most Japanese phrases close.</summary>
    const string PhraseEnds = "、。！？：…」』）はがをにでともへのやねよかてただるいうくすつむなら";

    public static bool IsAllowed(int before, int after) =>
        (IsIdeographic(before) || IsIdeographic(after)) && before != ' ' && after != ' '
        && !NeverLast.Contains((char)before) && !NeverFirst.Contains((char)after);

    /// <summary>Where a reader of Japanese would pause: behind a particle or an ending, before a word that isn't written in hiragana.</summary>
    public static bool IsBetweenPhrases(int before, int after) =>
        PhraseEnds.Contains((char)before) && (before is 'を' or < 'ぁ' or > 'ゟ' || after is < 'ぁ' or > 'ゟ');

    /// <summary>Korean, which has spaces, is not among them.</summary>
    static bool IsIdeographic(int character) =>
        character is >= 0x2e80 and < 0x3130 or >= 0x3190 and < 0xa000 or >= 0xf900 and < 0xfb00 or >= 0xff00 and < 0xffa0 or >= 0x20000 and < 0x40000;
}
