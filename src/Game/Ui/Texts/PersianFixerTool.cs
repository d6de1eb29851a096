namespace Pellorin.Ui;

/// <summary>Replaces the letters in a line of Persian or Arabic text with their joined forms.</summary>
static class PersianFixerTool
{
    const int Lam = 'ل', Tatweel = 'ـ', Shadda = '\u0651';

    /// <summary>
    /// Returns the character that combines the Arabic letter lam with the given form of the letter alef, or null for other letters.
    /// </summary>
    /// <remarks>The next character code is the form of the combined character after another letter.</remarks>
    static int? LamAlef(int alef) => alef switch
    {
        'آ' => 0xfef5,
        'أ' => 0xfef7,
        'إ' => 0xfef9,
        'ا' => 0xfefb,
        _ => null,
    };

    /// <summary>Replaces the letters in a line of Persian or Arabic text with their joined forms.</summary>
    /// <param name="line">The characters in reading order. Their order does not change.</param>
    /// <param name="showJoinerX">Whether to keep vowel marks.</param>
    /// <param name="combineJoinerX">Whether to combine a doubling mark and a vowel mark into a single character.</param>
    /// <param name="useHinduNumbers">
    /// Whether to replace digits with Arabic digits, which the font draws as Persian ones in a Persian game.
    /// </param>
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

    /// <summary>Whether a character is an invisible control character, which is removed after the letters have been joined.</summary>
    /// <remarks>The reading direction is determined without these characters.</remarks>
    static bool IsInvisible(int character) => character is 0x200c or 0x200e or 0x200f or >= 0x202a and <= 0x202e or >= 0x2066 and <= 0x2069;

    static bool IsVowelMark(int character) => character is >= 0x64b and <= 0x653 or >= 0xfc60 and <= 0xfc62;

    /// <summary>Whether a character is a mark on a letter, such as a vowel mark.</summary>
    /// <remarks>A mark does not prevent the letter from joining the next letter.</remarks>
    static bool IsMark(int character) => IsVowelMark(character) || character is 0x654 or 0x655 or 0x670;
}
