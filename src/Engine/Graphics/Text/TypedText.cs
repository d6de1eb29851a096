namespace Pellorin.Engine;

/// <summary>What people type is no markup: their names and messages show their signs as they are.</summary>
public static class TypedText
{
    /// <summary>Shows as &lt; and begins no tag.</summary>
    public const char LessThan = '\ufdd0';

    /// <summary>To be called on whatever another person wrote, before it goes into a label or into another text.</summary>
    public static string AsTyped(this string? text)
    {
        if (text == null)
            return "";
        // they would turn the text around that follows
        foreach (var mark in (ReadOnlySpan<char>)[ReadingDirection.RightToLeft, ReadingDirection.LeftToRight, ReadingDirection.End])
            text = text.Replace(mark.ToString(), "");
        return text.Replace('<', LessThan);
    }
}
