namespace Pellorin.Engine;

/// <summary>
/// The Unicode marks for parts of a text that run from right to left, as in Persian, and the conversion of such a text into display order.
/// </summary>
/// <remarks>
/// Texts with marks are in reading order. Their lines are broken first and put in display order afterwards, so such a text wraps, shrinks
/// and is cut off like any other.
/// </remarks>
public static class ReadingDirection
{
    /// <summary>
    /// The Unicode marks that set the reading direction in a text: the start of a right-to-left part, the start of a left-to-right part,
    /// and the end of either.
    /// </summary>
    public const char RightToLeft = '\u202e', LeftToRight = '\u202d', End = '\u202c';

    /// <summary>Changes the characters of a line from reading order to display order, which runs from left to right.</summary>
    /// <param name="line">The characters in reading order.</param>
    /// <param name="depth">
    /// Returns how often the direction changes around a character. If the number is odd, the character is in a right-to-left part.
    /// </param>
    public static void Arrange<T>(Span<T> line, Func<T, int> depth)
    {
        var deepest = 0;
        foreach (var item in line)
            deepest = Math.Max(deepest, depth(item));
        for (; deepest > 0; deepest--)
            for (var i = 0; i < line.Length; i++)
            {
                var first = i;
                while (i < line.Length && depth(line[i]) >= deepest)
                    i++;
                line[first..i].Reverse();
            }
    }
}
