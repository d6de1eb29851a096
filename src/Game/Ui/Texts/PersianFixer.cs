using System.Runtime.InteropServices;

namespace Pellorin.Ui;

/// <summary>
/// Prepares Persian texts for a display that draws them character by character: it joins the letters and puts the characters in order.
/// </summary>
/// <remarks>
/// Digits become Arabic digits, which the font draws as Persian ones in a Persian game. Brackets and formatting tags still enclose the same
/// text. In a line without Persian letters, only the digits change.
/// </remarks>
public static class PersianFixer
{
    /// <summary>Returns a Persian text with joined letters, in the order in which the characters are drawn from left to right.</summary>
    /// <remarks>Use <see cref="ForLabel"/> for texts that may wrap.</remarks>
    public static string Fix(string text) => Fix(text, showJoinerX: false, useHinduNumbers: true);

    /// <summary>Returns a Persian text with joined letters, in the order in which the characters are drawn from left to right.</summary>
    /// <param name="text">The text in reading order.</param>
    /// <param name="rtl">
    /// Whether the whole text is read from right to left. If false, only its Persian parts are, and digits stay unchanged.
    /// </param>
    public static string Fix(string text, bool rtl) => Fix(text, rtl, false, true, useHinduNumbers: rtl, ToDisplayOrder);

    public static string Fix(string text, bool showJoinerX, bool useHinduNumbers) => Fix(text, showJoinerX, true, useHinduNumbers);

    public static string Fix(string text, bool showJoinerX, bool combineJoinerX, bool useHinduNumbers) =>
        Fix(text, true, showJoinerX, combineJoinerX, useHinduNumbers, ToDisplayOrder);

    /// <summary>Returns a Persian text with joined letters for a label that can wrap the text.</summary>
    /// <remarks>
    /// The characters stay in reading order. The text contains marks from which the label finds the display order after wrapping the lines.
    /// </remarks>
    /// <param name="text">The text in reading order.</param>
    /// <param name="rtl">
    /// Whether the whole text is read from right to left. If false, only its Persian parts are, and digits stay unchanged.
    /// </param>
    /// <param name="showJoinerX">
    /// Whether to keep the vowel marks. Text fields keep them, so that the player sees each typed character.
    /// </param>
    public static string ForLabel(string text, bool rtl = true, bool showJoinerX = false) =>
        Fix(text, rtl, showJoinerX, true, useHinduNumbers: rtl, MarkDirections);

    static string Fix(string text, bool rtl, bool showJoinerX, bool combineJoinerX, bool useHinduNumbers,
        Action<List<Sign>, List<Sign>> finish)
    {
        var signs = TaggedText.Read(text);
        var (whole, line) = (new List<Sign>(signs.Count), new List<Sign>());
        foreach (var sign in signs)
            if (sign.Character != '\n')
                line.Add(sign);
            else
            {
                EndLine();
                whole.Add(sign);
            }
        EndLine();
        return TaggedText.Write(whole);

        void EndLine()
        {
            PersianFixerTool.FixLine(line, showJoinerX, combineJoinerX, useHinduNumbers);
            LineDirections.Find(CollectionsMarshal.AsSpan(line), rtl);
            finish(line, whole);
            line.Clear();
        }
    }

    static void ToDisplayOrder(List<Sign> line, List<Sign> whole)
    {
        ReadingDirection.Arrange(CollectionsMarshal.AsSpan(line), sign => sign.Depth);
        whole.AddRange(line);
    }

    static void MarkDirections(List<Sign> line, List<Sign> whole)
    {
        var depth = 0;
        foreach (var sign in line)
        {
            Change(sign.Depth);
            whole.Add(sign);
        }
        Change(0);

        void Change(int next)
        {
            for (; depth != next; depth += Math.Sign(next - depth))
            {
                var mark = depth > next ? ReadingDirection.End : depth == 0 ? ReadingDirection.RightToLeft : ReadingDirection.LeftToRight;
                whole.Add(new(mark, whole.Count > 0 ? whole[^1].Tag : null));
            }
        }
    }
}
