namespace Pellorin.Engine;

/// <summary>
/// Defines the Unicode marks for text that runs from right to left, such as Persian, and sorts such text into display order.
/// </summary>
/// <remarks>
/// Texts with marks are in reading order. Their lines are broken first and put in display order afterwards, so such a text wraps, shrinks
/// and is cut off like any other.
/// </remarks>
public static class ReadingDirection
{
    /// <summary>The Unicode mark that starts a right-to-left part of a text.</summary>
    public const char RightToLeft = '\u202e';

    /// <summary>The Unicode mark that starts a left-to-right part of a text.</summary>
    public const char LeftToRight = '\u202d';

    /// <summary>
    /// The Unicode mark that ends the part of a text which started with <see cref="RightToLeft"/> or <see cref="LeftToRight"/>.
    /// </summary>
    public const char End = '\u202c';

    /// <summary>Puts the characters of a line in the order in which they are displayed from left to right.</summary>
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
