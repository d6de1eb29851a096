namespace Pellorin.Ui;

/// <summary>Joins the letters of a line.</summary>
static class PersianFixerTool
{
    const int Lam = 'ل', Tatweel = 'ـ', Shadda = '\u0651';

    /// <summary>Lam and this alef make one letter; its form after another letter comes next.</summary>
    static int? LamAlef(int alef) => alef switch
    {
        'آ' => 0xfef5,
        'أ' => 0xfef7,
        'إ' => 0xfef9,
        'ا' => 0xfefb,
        _ => null,
    };

    /// <param name="line">In reading order, and stays in it.</param>
    /// <param name="showJoinerX">Keeps vowel marks.</param>
    /// <param name="combineJoinerX">Makes a doubling mark and a vowel mark one.</param>
    /// <param name="useHinduNumbers">Writes digits as Persian does.</param>
    public static void FixLine(List<Sign> line, bool showJoinerX, bool combineJoinerX, bool useHinduNumbers)
    {
        if (!showJoinerX)
            line.RemoveAll(sign => IsVowelMark(sign.Character));
        else if (combineJoinerX)
            CombineMarks(line);

        var isJoined = false;
        for (var i = 0; i < line.Count; i++)
        {
            var character = line[i].Character;
            if (IsMark(character))
                continue;
            var next = NextLetter(line, i);
            var joinsNext = next < line.Count && JoinsNext(character) && JoinsPrevious(line[next].Character);
            if (character == Lam && joinsNext && LamAlef(line[next].Character) is { } ligature)
            {
                line[i] = line[i] with { Character = isJoined ? ligature + 1 : ligature };
                line.RemoveAt(next);
                isJoined = false;
                continue;
            }
            if (useHinduNumbers && character is >= '0' and <= '9')
                line[i] = line[i] with { Character = character - '0' + '٠' };
            else if (PersianTable.Convert(character) is var alone && alone != character && (isJoined || joinsNext))
                line[i] = line[i] with { Character = alone + (isJoined ? joinsNext ? 3 : 1 : 2) };
            isJoined = joinsNext;
        }
        line.RemoveAll(sign => IsInvisible(sign.Character));
    }

    static void CombineMarks(List<Sign> line)
    {
        for (var i = 1; i < line.Count; i++)
        {
            var (a, b) = (line[i - 1].Character, line[i].Character);
            var vowel = a == Shadda ? b : b == Shadda ? a : 0;
            if (vowel is < 0x64e or > 0x650)
                continue;
            line[i - 1] = line[i - 1] with { Character = vowel - 0x64e + 0xfc60 };
            line.RemoveAt(i);
        }
    }

    static int NextLetter(List<Sign> line, int index)
    {
        do
            index++;
        while (index < line.Count && IsMark(line[index].Character));
        return index;
    }

    static bool JoinsPrevious(int character) => character == Tatweel || character != 'ء' && PersianTable.Convert(character) != character;

    static bool JoinsNext(int character) => JoinsPrevious(character) && !Toolbox.CheckSpecific((char)character);

    /// <summary>Has done its work when letters are joined, or tells directions, which are found without it.</summary>
    static bool IsInvisible(int character) => character is 0x200c or 0x200e or 0x200f or >= 0x202a and <= 0x202e or >= 0x2066 and <= 0x2069;

    static bool IsVowelMark(int character) => character is >= 0x64b and <= 0x653 or >= 0xfc60 and <= 0xfc62;

    /// <summary>It stands on a letter and does not part it from the next.</summary>
    static bool IsMark(int character) => IsVowelMark(character) || character is 0x654 or 0x655 or 0x670;
}
