namespace Pellorin.Core;

/// <summary>
/// Helper methods that the whole game shares. This part of the class prepares Persian text for a display that neither connects letters nor
/// writes from right to left.
/// </summary>
partial class Toolbox
{
    public enum CharState { init, middle, final, isolated }

    const char NonJoiner = '\u200C';
    const char Hamza = '\u0621'; // This letter never connects to its neighbors.

    /// <summary>The Persian forms of the letters kaf and yeh, in the order of <see cref="CharState"/>.</summary>
    const string Kaf = "\uFEDB\uFEDC\uFB8F\uFB8E", Yeh = "\uFEF3\uFEF4\uFEF0\uFEEF";

    public static bool IsTextPersian(string text) => text.AsSpan().ContainsAnyInRange('\u0600', '\u06FF');

    /// <summary>Whether the character is a space, a punctuation mark or an arithmetic sign.</summary>
    public static bool CheckSign(char letter) => ":?. ';|][}{~!@#$%^&*()_+/*-=><".Contains(letter);

    /// <summary>Whether Persian letters do not connect to this character, for example because it is a space or a digit.</summary>
    /// <remarks>True for everything that is not a Persian letter.</remarks>
    public static bool CheckSeparator(char letter) => letter is not (> Hamza and < '\u0660' or > '\u066D' and < '\u06DD');

    /// <summary>Whether this Persian letter never connects to the next letter.</summary>
    public static bool CheckSpecific(char letter) =>
        letter is '\u0622' or '\u0623' or '\u0624' or '\u0625' or '\u0627' or '\u0629'
            or '\u062F' or '\u0630' or '\u0631' or '\u0632' or '\u0698' or '\u0648' or '\u06C0';

    /// <summary>
    /// Returns the form that a Persian letter has at the given position in a word. Other characters are returned unchanged.
    /// </summary>
    /// <remarks>The Arabic letters kaf and yeh become Persian ones, because some Persian players type on Arabic keyboards.</remarks>
    public static char ReplaceChar(char letter, CharState state)
    {
        if (letter is '\u06A9' or '\u0643')
            return Kaf[(int)state];
        if (letter is '\u06CC' or '\u064A')
            return Yeh[(int)state];
        var isolated = PersianTable.Convert(letter);
        if (isolated == letter || letter == Hamza)
            return (char)isolated;
        var joinsNext = state is CharState.init or CharState.middle && !CheckSpecific(letter);
        var joinsPrevious = state is CharState.final or CharState.middle;
        return (char)(isolated + (joinsPrevious ? 1 : 0) + (joinsNext ? 2 : 0));
    }

    /// <summary>
    /// Converts Persian text to the order in which it is displayed, and each letter to the form that connects to its neighbors.
    /// </summary>
    /// <remarks>Nothing in the game uses this method.</remarks>
    public static string PersianFixer(string text)
    {
        var shaped = new List<char>(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == NonJoiner)
                continue;
            var joinsPrevious = i > 0 && !CheckSeparator(text[i - 1]) && !CheckSpecific(text[i - 1]);
            var joinsNext = i < text.Length - 1 && !CheckSeparator(text[i + 1]);
            shaped.Add(ReplaceChar(text[i], (joinsPrevious, joinsNext) switch
            {
                (true, true) => CharState.middle,
                (true, false) => CharState.final,
                (false, true) => CharState.init,
                _ => CharState.isolated,
            }));
        }
        shaped.Reverse();

        // The whole text was reversed above. Latin words and numbers are read from left to right, so restore their original order.
        for (var start = 0; start < shaped.Count; start++)
        {
            var end = start;
            while (end < shaped.Count && ReadsLeftToRight(shaped[end]))
                end++;
            shaped.Reverse(start, end - start);
            start = end;
        }
        return string.Concat(shaped);
    }

    /// <summary>
    /// Whether the character is read from left to right: a Latin letter, a digit of any script, or a surrogate (one half of a character
    /// such as an emoji).
    /// </summary>
    static bool ReadsLeftToRight(char letter) => char.IsAsciiLetter(letter) || char.IsDigit(letter) || char.IsSurrogate(letter);
}
