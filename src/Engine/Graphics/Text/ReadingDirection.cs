namespace Pellorin.Engine;

/// <summary>
/// A text in reading order can say which of its parts run from right to left, by Unicode's own marks. Lines are broken
/// first and put in display order afterwards, so such a text wraps, shrinks and is cut off like any other.
/// </summary>
public static class ReadingDirection
{
    /// <summary>What follows runs from right to left, or from left to right, up to <see cref="End"/>.</summary>
    public const char RightToLeft = '\u202e', LeftToRight = '\u202d', End = '\u202c';

    /// <summary>Puts a line in display order.</summary>
    /// <param name="line">In reading order.</param>
    /// <param name="depth">How often the direction changes around an item: odd parts run from right to left.</param>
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
