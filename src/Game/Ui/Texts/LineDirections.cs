using System.Globalization;
using System.Text;

namespace Pellorin.Ui;

/// <summary>Determines the reading direction of each part of a line that contains Persian text.</summary>
/// <remarks>
/// Latin words, numbers and emoji keep their order from left to right. Punctuation at their edges belongs to the surrounding Persian text,
/// in which brackets are mirrored.
/// </remarks>
static class LineDirections
{
    enum Kind : byte
    {
        Persian,
        Latin,
        Digit,
        Emoji,
        Space,
        Punctuation,
        // A sign that belongs to the number or name beside it, as in -5, 50% and @name.
        Sign,
    }

    const int LongestOnStack = 500;

    /// <summary>Determines the reading direction of each character in a line, and stores it as <see cref="Sign.Depth"/>.</summary>
    /// <remarks>A line without Persian text stays unchanged.</remarks>
    /// <param name="line">The characters in reading order. Their order does not change.</param>
    /// <param name="isRightToLeft">Whether the whole line is read from right to left. If false, only its Persian parts are.</param>
    public static void Find(Span<Sign> line, bool isRightToLeft)
    {
        var kinds = line.Length <= LongestOnStack ? stackalloc Kind[line.Length] : new Kind[line.Length];
        for (var i = 0; i < kinds.Length; i++)
            kinds[i] = KindOf(line[i].Character);

        if (isRightToLeft && kinds.Contains(Kind.Persian))
            DirectPersian(line, kinds);
        for (var i = 0; i < line.Length && !isRightToLeft; i++)
        {
            if (kinds[i] != Kind.Persian)
                continue;
            var latin = kinds[i..].IndexOf(Kind.Latin);
            var length = 1 + kinds.Slice(i, latin < 0 ? line.Length - i : latin).LastIndexOf(Kind.Persian);
            DirectPersian(line.Slice(i, length), kinds.Slice(i, length));
            i += length;
        }
    }

    static void DirectPersian(Span<Sign> part, ReadOnlySpan<Kind> kinds)
    {
        for (var i = 0; i < part.Length;)
        {
            var (first, end) = FindRun(part, kinds, i);
            for (; i < first; i++)
                part[i] = part[i] with { Depth = 1, Character = Mirror(part[i].Character) };
            for (; i < end; i++)
                part[i] = part[i] with { Depth = 2 };
        }
    }

    /// <summary>Finds the next part of a Persian text that is read from left to right, such as a Latin word or a number.</summary>
    static (int First, int End) FindRun(ReadOnlySpan<Sign> part, ReadOnlySpan<Kind> kinds, int from)
    {
        var first = from;
        while (first < kinds.Length && kinds[first] is not (Kind.Latin or Kind.Digit or Kind.Emoji))
            first++;
        var end = first;
        if (first == kinds.Length || kinds[first] == Kind.Emoji)
        {
            while (end < kinds.Length && kinds[end] == Kind.Emoji)
                end++;
            return (first, end);
        }

        end++;
        for (var i = end; i < kinds.Length && kinds[i] != Kind.Persian; i++)
            if (kinds[i] == Kind.Latin || kinds[i] == Kind.Digit && (kinds[end - 1] == Kind.Latin || IsOneNumber(kinds[end..i])))
                end = i + 1;

        // Include a bracket if the bracket that belongs to it is in this part.
        var open = 0;
        foreach (var sign in part[first..end])
            open += sign.Character is '(' or '[' or '{' ? 1 : sign.Character is ')' or ']' or '}' ? -1 : 0;
        for (var i = end; open > 0 && i < part.Length && kinds[i] != Kind.Persian; i++)
            if (part[i].Character is ')' or ']' or '}')
                (end, open) = (i + 1, open - 1);
        for (; open < 0 && first > from && part[first - 1].Character is '(' or '[' or '{'; open++)
            first--;

        while (first > from && kinds[first - 1] == Kind.Sign && (first == 1 || kinds[first - 2] != Kind.Persian))
            first--;
        while (end < kinds.Length && kinds[end] == Kind.Sign && (end == kinds.Length - 1 || kinds[end + 1] != Kind.Persian)
            && !(part[end].Character is '-' or '_' && IsPlainNumber(kinds[first..end])))
            end++;
        return (first, end);
    }

    /// <summary>Whether this part is only a number.</summary>
    /// <remarks>A hyphen after a number belongs to the Persian text, as in "1- …", unlike in "-1-" and "Ali_7_".</remarks>
    static bool IsPlainNumber(ReadOnlySpan<Kind> part) => !part.ContainsAny(Kind.Latin, Kind.Sign);

    /// <summary>Whether the characters between two groups of digits join them to a single number, as in 12:05 and 0912 345.</summary>
    /// <remarks>The numbers of a list, as in "1, 2", are separate and ordered from right to left.</remarks>
    static bool IsOneNumber(ReadOnlySpan<Kind> gap) => !gap.Contains(Kind.Space) || !gap.ContainsAnyExcept(Kind.Space);

    static Kind KindOf(int character)
    {
        if (character is >= 'a' and <= 'z' or >= 'A' and <= 'Z')
            return Kind.Latin;
        if (character is ' ' or '\t' or '\r' or '\u00a0')
            return Kind.Space;
        if (character is '(' or ')' or '[' or ']' or '{' or '}' or '<' or TypedText.LessThan or '>' or '«' or '»' or '.' or ',' or ':'
            or ';' or '!' or '?' or '"' or '\''
            or '…' or '–' or '—' or '،' or '؛' or '؟' or '٪')
            return Kind.Punctuation;
        if (TypedText.IsDigit(character))
            return Kind.Digit;
        if (!Rune.IsValid(character))
            return Kind.Sign;
        var rune = new Rune(character);
        if (Rune.GetUnicodeCategory(rune) == UnicodeCategory.DecimalDigitNumber)
            return Kind.Digit;
        if (character is >= 0x590 and < 0x900 or >= 0xfb1d and < 0xfe00 or >= 0xfe70 and < 0xff00)
            return Rune.IsLetter(rune) ? Kind.Persian : Kind.Sign;
        if (Rune.IsLetter(rune))
            return Kind.Latin;
        // The characters that combine several emoji also count as emoji: skin colors, joiners and the halves of flags.
        return character is > 0xffff or 0x200d or 0xfe0f or >= 0x2600 and < 0x27c0 ? Kind.Emoji : Kind.Sign;
    }

    static int Mirror(int character) => character switch
    {
        '(' => ')',
        ')' => '(',
        '[' => ']',
        ']' => '[',
        '{' => '}',
        '}' => '{',
        '<' or TypedText.LessThan => '>',
        // Use a substitute for "<", because the ordinary character could start a formatting tag.
        '>' => TypedText.LessThan,
        '«' => '»',
        '»' => '«',
        _ => character,
    };
}
