namespace Pellorin.Engine;

/// <summary>
/// Prepares text that players have typed, such as names and messages, so that it is displayed unchanged and never read as style tags.
/// </summary>
public static class TypedText
{
    /// <summary>A special character that is displayed as "&lt;" but does not start a style tag such as "&lt;b&gt;".</summary>
    public const char LessThan = '\ufdd0';

    /// <summary>A special character that is displayed as the Latin digit 0, even where the game uses Persian digits.</summary>
    /// <remarks>The characters for 1 to 9 follow it.</remarks>
    public const char Zero = '\ufdd1';

    /// <summary>Returns text from another player in a form that labels display as it was typed, without reading style tags in it.</summary>
    /// <remarks>Call this method before the text goes into a label or into another text.</remarks>
    public static string AsTyped(this string? text)
    {
        if (text == null)
            return "";
        // Direction marks in this text would also reverse the text that follows it.
        foreach (var mark in (ReadOnlySpan<char>)[ReadingDirection.RightToLeft, ReadingDirection.LeftToRight, ReadingDirection.End])
            text = text.Replace(mark.ToString(), "");
        // Text without Arabic or Persian letters keeps its Latin digits: an e-mail address or a code would be wrong with other ones.
        if (!text.AsSpan().ContainsAnyInRange('\u0600', '\u06ff'))
            for (var digit = 0; digit < 10; digit++)
                text = text.Replace((char)('0' + digit), (char)(Zero + digit));
        return text.Replace('<', LessThan);
    }

    /// <summary>
    /// Whether this is one of the ten special characters that are displayed as Latin digits even where the game uses Persian ones.
    /// </summary>
    public static bool IsDigit(int character) => character is >= Zero and < Zero + 10;

    /// <summary>Returns the character that is displayed in place of the given one, such as "0" for <see cref="Zero"/>.</summary>
    public static char Shown(char character) =>
        character == LessThan ? '<' : IsDigit(character) ? (char)(character - Zero + '0') : character;
}
