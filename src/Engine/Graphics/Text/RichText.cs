using System.Text;

namespace Pellorin.Engine;

/// <summary>A character of a text, with the style that it gets from the tags around it.</summary>
readonly record struct StyledGlyph(Glyph Glyph, int Character, int Index, float? Size, Color? Color, bool IsItalic)
{
    /// <summary>
    /// The number of reading direction marks that apply to this character. If it is odd, the character is read from right to left.
    /// </summary>
    public int Depth { get; init; }
}

/// <summary>
/// Reads the style tags in a text, such as <c>&lt;color=#ff0000&gt;…&lt;/color&gt;</c>, and applies them to its characters.
/// </summary>
/// <remarks>
/// The tags are <c>color</c> with a code or a name, <c>b</c>, <c>i</c> and <c>size=30</c>. Anything else that looks like a tag stays in the
/// text, and so do the characters of <see cref="TypedText"/>.
/// </remarks>
static class RichText
{
    /// <summary>Fills a list with the characters of a text, each with the style that it gets from the tags in the text.</summary>
    /// <param name="hasTags">Whether to read the tags. If false, they are displayed like other text.</param>
    public static void Read(string text, bool hasTags, bool bold, List<StyledGlyph> into)
    {
        into.Clear();
        var (boldDepth, italicDepth) = (bold ? 1 : 0, 0);
        var depth = 0;
        Stack<Color>? colors = null;
        Stack<float?>? sizes = null;
        for (var i = 0; i < text.Length; i++)
        {
            if (hasTags && text[i] == '<' && text.IndexOf('>', i) is var end and > 0 && Apply(text.AsSpan(i + 1, end - i - 1)))
            {
                i = end;
                continue;
            }
            if (text[i] is ReadingDirection.RightToLeft or ReadingDirection.LeftToRight or ReadingDirection.End)
            {
                depth = Math.Max(0, depth + (text[i] == ReadingDirection.End ? -1 : 1));
                continue;
            }
            var character = Rune.TryGetRuneAt(text, i, out var rune) && rune.Value > char.MaxValue ? rune.Value : TypedText.Shown(text[i]);
            var size = sizes?.Count > 0 ? sizes.Peek() : null;
            var color = colors?.Count > 0 ? colors.Peek() : (Color?)null;
            into.Add(new(Fonts.Find(character, boldDepth > 0), character, i, size, color, italicDepth > 0) { Depth = depth });
            if (character > char.MaxValue)
                i++;
        }

        bool Apply(ReadOnlySpan<char> tag)
        {
            switch (tag)
            {
                case "b":
                    boldDepth++;
                    return true;
                case "/b":
                    boldDepth--;
                    return true;
                case "i":
                    italicDepth++;
                    return true;
                case "/i":
                    italicDepth--;
                    return true;
                case "/color":
                    return colors?.TryPop(out _) == true;
                case "/size":
                    return sizes?.TryPop(out _) == true;
            }
            var value = tag[(tag.IndexOf('=') + 1)..].Trim('"');
            if (tag.StartsWith("color=") && Color.TryParse(value, out var color))
                (colors ??= new()).Push(color);
            else if (tag.StartsWith("size=") && float.TryParse(value, out var size))
                (sizes ??= new()).Push(size > 0 && float.IsFinite(size) ? size : sizes.Count > 0 ? sizes.Peek() : null);
            else
                return false;
            return true;
        }
    }
}
