using System.Runtime.InteropServices;

namespace Pellorin.Ui;

/// <summary>
/// Prepares Persian for a display that draws character by character: letters get the forms that join them, digits become
/// Persian, and brackets and tags go on enclosing what they enclosed. A line without Persian letters only changes its digits.
/// </summary>
public static class PersianFixer
{
    /// <summary>The text in display order. What wraps is better served by <see cref="ForLabel"/>.</summary>
    public static string Fix(string text) => Fix(text, showJoinerX: false, useHinduNumbers: true);

    /// <param name="text">In reading order.</param>
    /// <param name="rtl">Whether the text as a whole is read from the right, or only the Persian in it; then digits stay as they are.</param>
    public static string Fix(string text, bool rtl) => Fix(text, rtl, false, true, useHinduNumbers: rtl, ToDisplayOrder);

    public static string Fix(string text, bool showJoinerX, bool useHinduNumbers) => Fix(text, showJoinerX, true, useHinduNumbers);

    public static string Fix(string text, bool showJoinerX, bool combineJoinerX, bool useHinduNumbers) =>
        Fix(text, true, showJoinerX, combineJoinerX, useHinduNumbers, ToDisplayOrder);

    /// <summary>
    /// The text in reading order, with marks that tell a label how it runs once its lines are broken. Vowel marks stay: they
    /// tell the Arabic "upgrade" from "phase", and belong to the Persian "certainly".
    /// </summary>
    /// <param name="text">In reading order.</param>
    /// <param name="rtl">Whether the text as a whole is read from the right, or only the Persian in it; then digits stay as they are.</param>
    public static string ForLabel(string text, bool rtl = true) => Fix(text, rtl, true, true, useHinduNumbers: rtl, MarkDirections);

    static string Fix(string text, bool rtl, bool showJoinerX, bool combineJoinerX, bool useHinduNumbers, Action<List<Sign>, List<Sign>> finish)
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
