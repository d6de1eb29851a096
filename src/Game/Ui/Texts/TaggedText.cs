using System.Text;
using System.Text.RegularExpressions;

namespace Pellorin.Ui;

/// <summary>A character of a text, with the formatting tags that enclose it.</summary>
/// <param name="Character">The full Unicode code point.</param>
/// <param name="Tag">The innermost tag around the character, or null.</param>
/// <param name="Depth">
/// How many changes of the reading direction surround the character. An odd number means that it is read from right to left.
/// </param>
readonly record struct Sign(int Character, Tag? Tag, int Depth = 0);

/// <summary>An opening formatting tag as it was written, with the tag that encloses it.</summary>
sealed record Tag(string Opening, string Name, Tag? Outer);

/// <summary>Separates a text from its formatting tags, and inserts the tags again after the characters have been reordered.</summary>
/// <remarks>Each tag then encloses the same characters as before.</remarks>
static partial class TaggedText
{
    public static List<Sign> Read(string text)
    {
        var signs = new List<Sign>(text.Length);
        Tag? open = null;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '<' && Tags().Match(text, i) is { Success: true } found)
            {
                var name = found.Groups["name"].Value;
                if (!found.Groups["closes"].Success)
                    open = new(found.Value, name, open);
                else if (!TryClose(ref open, name))
                    goto Character;
                i += found.Length - 1;
                continue;
            }
        Character:
            var character = Rune.TryGetRuneAt(text, i, out var rune) ? rune.Value : text[i];
            signs.Add(new(character, open));
            if (character > char.MaxValue)
                i++;
        }
        return signs;
    }

    public static string Write(IEnumerable<Sign> signs)
    {
        var text = new StringBuilder();
        Tag? open = null;
        foreach (var sign in signs)
        {
            Change(text, open, sign.Tag);
            open = sign.Tag;
            if (sign.Character > char.MaxValue)
                text.Append(char.ConvertFromUtf32(sign.Character));
            else
                text.Append((char)sign.Character);
        }
        Change(text, open, null);
        return text.ToString();
    }

    /// <summary>Returns the length of the visible text after each step of an animation that reveals the text letter by letter.</summary>
    /// <remarks>A part that a formatting tag encloses appears as a whole.</remarks>
    public static IEnumerable<int> FindSteps(string text)
    {
        var depth = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '<' && Tags().Match(text, i) is { Success: true } tag)
            {
                depth = Math.Max(0, depth + (tag.Groups["closes"].Success ? -1 : 1));
                i += tag.Length - 1;
            }
            else if (char.IsHighSurrogate(text[i]) || text[i] is ReadingDirection.RightToLeft or ReadingDirection.LeftToRight
                or ReadingDirection.End)
                continue;
            if (depth == 0)
                yield return i + 1;
        }
    }

    /// <summary>Appends the closing and opening tags that are needed between two characters with the given formatting tags.</summary>
    static void Change(StringBuilder text, Tag? from, Tag? to)
    {
        if (ReferenceEquals(from, to))
            return;
        var (before, after) = (Chain(from), Chain(to));
        var shared = 0;
        while (shared < before.Count && shared < after.Count && ReferenceEquals(before[shared], after[shared]))
            shared++;
        for (var i = before.Count - 1; i >= shared; i--)
            text.Append("</").Append(before[i].Name).Append('>');
        for (var i = shared; i < after.Count; i++)
            text.Append(after[i].Opening);
    }

    /// <summary>Returns a formatting tag and all tags that enclose it, the outermost first.</summary>
    static List<Tag> Chain(Tag? tag)
    {
        var chain = new List<Tag>();
        for (; tag != null; tag = tag.Outer)
            chain.Insert(0, tag);
        return chain;
    }

    static bool TryClose(ref Tag? open, string name)
    {
        if (open == null)
            return false;
        var outer = open.Outer;
        if (open.Name != name)
        {
            if (!TryClose(ref outer, name))
                return false;
            outer = open with { Outer = outer };
        }
        open = outer;
        return true;
    }

    [GeneratedRegex(@"\G<(?:(?<name>[bi])|(?<name>color|size)=[^<>]+|(?<closes>/)(?<name>b|i|color|size))>")]
    private static partial Regex Tags();
}
