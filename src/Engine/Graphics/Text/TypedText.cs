namespace Pellorin.Engine;

/// <summary>What people type is no markup: their names and messages show their signs as they are.</summary>
public static class TypedText
{
    /// <summary>Shows as &lt; and begins no tag.</summary>
    public const char LessThan = '\ufdd0';

    /// <summary>Shows as 0, also where the game writes Persian digits; those for 1 to 9 follow it.</summary>
    public const char Zero = '\ufdd1';

    /// <summary>To be called on whatever another person wrote, before it goes into a label or into another text.</summary>
    public static string AsTyped(this string? text)
    {
        if (text == null)
            return "";
        // they would turn the text around that follows
        foreach (var mark in (ReadOnlySpan<char>)[ReadingDirection.RightToLeft, ReadingDirection.LeftToRight, ReadingDirection.End])
            text = text.Replace(mark.ToString(), "");
        // an address or a code with other digits is another one
        if (!text.AsSpan().ContainsAnyInRange('\u0600', '\u06ff'))
            for (var digit = 0; digit < 10; digit++)
                text = text.Replace((char)('0' + digit), (char)(Zero + digit));
        return text.Replace('<', LessThan);
    }

    public static bool IsDigit(int character) => character is >= Zero and < Zero + 10;

    /// <summary>The character that is seen.</summary>
    public static char Shown(char character) =>
        character == LessThan ? '<' : IsDigit(character) ? (char)(character - Zero + '0') : character;
}
