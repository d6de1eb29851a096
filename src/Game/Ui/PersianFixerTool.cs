using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Joins the letters of a line and finds out which parts of it run in which direction.</summary>
static class PersianFixerTool
{
    const int Lam = 'ل', Tatweel = 'ـ', Shadda = '\u0651', NonJoiner = '\u200c';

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
    /// <param name="isRightToLeft">Whether the line as a whole is read from the right, or only the Persian parts of it.</param>
    /// <param name="showJoinerX">Keeps vowel marks.</param>
    /// <param name="combineJoinerX">Makes a doubling mark and a vowel mark one.</param>
    /// <param name="useHinduNumbers">Writes digits as Persian does.</param>
    public static void FixLine(List<Sign> line, bool isRightToLeft, bool showJoinerX, bool combineJoinerX, bool useHinduNumbers)
    {
        Join(line, showJoinerX, combineJoinerX, useHinduNumbers);
        Direct(CollectionsMarshal.AsSpan(line), isRightToLeft);
    }

    static void Join(List<Sign> line, bool showJoinerX, bool combineJoinerX, bool useHinduNumbers)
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
        line.RemoveAll(sign => sign.Character == NonJoiner);
    }

    /// <summary>Tells for each character how often the direction changes around it, and mirrors brackets read from the right.</summary>
    static void Direct(Span<Sign> line, bool isRightToLeft)
    {
        for (var first = FindPersian(line, 0); first < line.Length;)
        {
            if (isRightToLeft)
            {
                DirectPersian(line);
                return;
            }
            var end = first + 1;
            for (var i = end; i < line.Length && !IsLatin(line[i].Character); i++)
                if (IsPersian(line[i].Character))
                    end = i + 1;
            DirectPersian(line[first..end]);
            first = FindPersian(line, end);
        }
    }

    static int FindPersian(Span<Sign> line, int from)
    {
        while (from < line.Length && !IsPersian(line[from].Character))
            from++;
        return from;
    }

    static void DirectPersian(Span<Sign> part)
    {
        for (var i = 0; i < part.Length;)
        {
            var (first, end) = FindRun(part, i);
            for (; i < first; i++)
                part[i] = part[i] with { Depth = 1, Character = Mirror(part[i].Character) };
            for (; i < end; i++)
                part[i] = part[i] with { Depth = 2 };
        }
    }

    /// <summary>The next run of Latin letters, digits or emoji, with what belongs to it.</summary>
    static (int First, int End) FindRun(Span<Sign> part, int from)
    {
        var first = from;
        while (first < part.Length && !IsLatin(part[first].Character) && !IsDigit(part[first].Character) && !IsEmoji(part[first].Character))
            first++;
        if (first == part.Length)
            return (first, first);

        var end = first + 1;
        if (IsEmoji(part[first].Character))
        {
            while (end < part.Length && IsEmoji(part[end].Character))
                end++;
            return (first, end);
        }
        for (var i = end; i < part.Length && !IsPersian(part[i].Character); i++)
            if ((IsLatin(part[i].Character) || IsDigit(part[i].Character)) && Belongs(part[(end - 1)..(i + 1)]))
                end = i + 1;

        // a bracket whose partner stands in the run, and signs such as those of -5, 50% and @name
        var open = 0;
        foreach (var sign in part[first..end])
            open += sign.Character is '(' or '[' or '{' ? 1 : sign.Character is ')' or ']' or '}' ? -1 : 0;
        for (; open > 0 && end < part.Length && part[end].Character is ')' or ']' or '}'; open--)
            end++;
        for (; open < 0 && first > from && part[first - 1].Character is '(' or '[' or '{'; open++)
            first--;
        while (first > from && Clings(part[first - 1].Character) && (first == 1 || !IsPersian(part[first - 2].Character)))
            first--;
        while (end < part.Length && Clings(part[end].Character) && (end == part.Length - 1 || !IsPersian(part[end + 1].Character)))
            end++;
        return (first, end);
    }

    /// <summary>
    /// Whether what stands between two letters or digits leaves them in one run. Numbers are one as in 12:05 and
    /// 0912 345; those of a list are read from the right.
    /// </summary>
    static bool Belongs(Span<Sign> gap)
    {
        if (!IsDigit(gap[0].Character) || !IsDigit(gap[^1].Character))
            return true;
        var (spaces, signs) = (0, 0);
        foreach (var sign in gap[1..^1])
            if (sign.Character == ' ')
                spaces++;
            else
                signs++;
        return spaces == 0 || signs == 0;
    }

    static bool Clings(int character) =>
        character is not (' ' or '\t' or '\r' or '(' or ')' or '[' or ']' or '{' or '}' or '<' or '>' or '.' or ',' or ':' or ';' or '!' or '?'
            or '«' or '»' or '…' or '"' or '\'' or '،' or '؛' or '؟' or '٪' or '\u00a0' or '–' or '—') && !IsPersian(character) && !IsEmoji(character);

    static int Mirror(int character) => character switch
    {
        '(' => ')',
        ')' => '(',
        '[' => ']',
        ']' => '[',
        '{' => '}',
        '}' => '{',
        '<' => '>',
        '>' => '<',
        '«' => '»',
        '»' => '«',
        _ => character,
    };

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

    static bool JoinsNext(int character) =>
        JoinsPrevious(character) && character is not ('آ' or 'أ' or 'إ' or 'ا' or 'ؤ' or 'ة' or 'د' or 'ذ' or 'ر' or 'ز' or 'ژ' or 'و');

    static bool IsVowelMark(int character) => character is >= 0x64b and <= 0x653 or >= 0xfc60 and <= 0xfc62;

    /// <summary>It stands on a letter and does not part it from the next.</summary>
    static bool IsMark(int character) => IsVowelMark(character) || character is 0x654 or 0x655 or 0x670;

    static bool IsPersian(int character) =>
        character is >= 0x590 and < 0x900 or >= 0xfb1d and < 0xfe00 or >= 0xfe70 and < 0xff00 && Rune.IsLetter(new(character));

    static bool IsLatin(int character) => Rune.IsValid(character) && Rune.IsLetter(new(character)) && !IsPersian(character);

    static bool IsDigit(int character) => Rune.IsValid(character) && Rune.GetUnicodeCategory(new(character)) == UnicodeCategory.DecimalDigitNumber;

    /// <summary>With what makes one of several: skin colours, joiners, the halves of flags.</summary>
    static bool IsEmoji(int character) => character is > 0xffff or 0x200d or 0xfe0f or >= 0x2600 and < 0x27c0 && !IsLatin(character);
}
