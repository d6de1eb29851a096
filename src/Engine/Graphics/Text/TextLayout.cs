using System.Numerics;
using System.Runtime.InteropServices;

namespace Pellorin.Engine;

/// <summary>A character of a text, with the position at which it is drawn.</summary>
/// <param name="Position">The left end of the character on the baseline, measured from the bottom left corner of the text's box.</param>
/// <param name="Advance">The distance to the next character.</param>
public readonly record struct Letter(int Index, Vector2 Position, float Advance)
{
    /// <summary>Whether this character belongs to a part of the text that is read from right to left.</summary>
    /// <remarks>Such a character starts at its right edge.</remarks>
    public bool IsRightToLeft { get; init; }

    internal Glyph Glyph { get; init; } = null!;
    internal float Size { get; init; }
    internal Color? Color { get; init; }
    internal bool IsItalic { get; init; }
}

public readonly record struct TextShadow(Vector2 Offset, Color Color);

public readonly record struct TextOutline(float Width, Color Color);

/// <summary>
/// Arranges a text in a box: breaks its lines, finds its font size and positions its characters. All lengths are in design units.
/// </summary>
/// <remarks>
/// Characters run from left to right, unless the text contains the marks of <see cref="ReadingDirection"/>. Persian letters must already be
/// joined. The result is cached until something changes.
/// </remarks>
public sealed class TextLayout
{
    readonly List<StyledGlyph> glyphs = [];
    readonly List<Line> lines = [];
    readonly List<Letter> letters = [];
    readonly List<StyledGlyph> arranged = [];
    bool isRead, isPlaced;
    float fittedSize;

    public string Text { get; set => Read(ref field, value); } = "";

    /// <summary>
    /// Whether tags in the text, such as <c>&lt;b&gt;</c>, set its style. If false, they are displayed like other characters.
    /// </summary>
    public bool HasTags { get; set => Read(ref field, value); } = true;

    public bool IsBold { get; set => Read(ref field, value); }

    public float FontSize { get; set => Place(ref field, value); } = 24;
    public Vector2 Box { get; set => Place(ref field, value); }
    public Anchor Anchor { get; set => Place(ref field, value); }

    /// <summary>The distance between lines, as a multiple of the font's normal line height.</summary>
    /// <remarks>
    /// With a negative value, the lines run from bottom to top, as needed for a text that was reversed before its lines were broken.
    /// </remarks>
    public float LineSpacing { get; set => Place(ref field, value); } = 1;

    /// <summary>Whether the text continues on a new line when a line reaches the width of the box.</summary>
    /// <remarks>A box without a width never breaks lines.</remarks>
    public bool Wraps { get; set => Place(ref field, value); } = true;

    /// <summary>The smallest font size to which the text may shrink in order to fit in its box. With 0, the text never shrinks.</summary>
    public float SmallestSize { get; set => Place(ref field, value); }

    /// <summary>
    /// The length of the visible part at the start of the text, including its tags, so that a text can appear letter by letter.
    /// </summary>
    /// <remarks>The other characters keep their space.</remarks>
    public int ShownLength { get; set; } = int.MaxValue;

    public TextShadow? Shadow { get; set; }
    public TextOutline? Outline { get; set; }

    /// <summary>The characters of the text with their positions.</summary>
    public ReadOnlySpan<Letter> Letters
    {
        get
        {
            PlaceLetters();
            return CollectionsMarshal.AsSpan(letters);
        }
    }

    /// <summary>The font size in which the text is drawn, after it has been shrunk to fit in its box.</summary>
    public float FittedSize
    {
        get
        {
            PlaceLetters();
            return fittedSize;
        }
    }

    /// <summary>The width that the text needs if its lines end only at the line breaks that it contains.</summary>
    public float PreferredWidth
    {
        get
        {
            ReadGlyphs();
            BreakLines(FontSize, float.PositiveInfinity);
            return WidestLine;
        }
    }

    /// <summary>The height of the text if its lines break at the width of the box.</summary>
    public float PreferredHeight
    {
        get
        {
            ReadGlyphs();
            BreakLines(FontSize, WrapWidth);
            return HeightOfLines;
        }
    }

    /// <summary>Returns the width that a character takes in a line, in this text's font, size and style.</summary>
    public float AdvanceOf(int character) => (Fonts.Find(character, IsBold).Advance + Gap(character)) * FontSize;

    float WrapWidth => Wraps && Box.X > 0 ? Box.X : float.PositiveInfinity;

    float WidestLine => lines.Count == 0 ? 0 : lines.Max(line => line.Width);

    float HeightOfLines => lines.Count == 0 ? 0 : lines[0].Height + lines.Skip(1).Sum(line => line.Height * MathF.Abs(LineSpacing));

    void Read<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        isRead = isPlaced = false;
    }

    void Place<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        isPlaced = false;
    }

    void ReadGlyphs()
    {
        if (isRead)
            return;
        RichText.Read(Text, HasTags, IsBold, glyphs);
        isRead = true;
    }

    void PlaceLetters()
    {
        if (isPlaced)
            return;
        ReadGlyphs();
        fittedSize = FontSize;
        if (!Fits(FontSize) && SmallestSize > 0 && SmallestSize < FontSize)
            fittedSize = FindSize(SmallestSize, FontSize);
        var isWhole = BreakLines(fittedSize, WrapWidth);
        if (isWhole && lines.Count > 1 && (int)Anchor % 3 == 1 && float.IsFinite(WrapWidth))
            BalanceLines();
        letters.Clear();
        PlaceLines();
        isPlaced = true;
    }

    /// <summary>Makes the lines of a centered text about equally long, so that no single word is left in the last line.</summary>
    void BalanceLines()
    {
        var (count, tooNarrow, width) = (lines.Count, WrapWidth / 2, WrapWidth);
        while (width - tooNarrow > 4)
        {
            var middle = (width + tooNarrow) / 2;
            if (BreakLines(fittedSize, middle) && lines.Count == count)
                width = middle;
            else
                tooNarrow = middle;
        }
        BreakLines(fittedSize, width);
    }

    /// <summary>Returns the largest font size between two limits at which the text fits in its box.</summary>
    /// <remarks>Only whole sizes are tried, so that the size does not flicker while the text grows by single letters.</remarks>
    float FindSize(float smallest, float tooLarge)
    {
        var (fits, fails) = ((int)MathF.Ceiling(smallest), (int)MathF.Ceiling(tooLarge));
        while (fails - fits > 1)
        {
            var middle = (fits + fails) / 2;
            if (Fits(middle))
                fits = middle;
            else
                fails = middle;
        }
        return Math.Max(fits, smallest);
    }

    bool Fits(float size)
    {
        if (SmallestSize <= 0)
            return true;
        var isWhole = BreakLines(size, WrapWidth);
        return isWhole && WidestLine <= Box.X + 0.01f && HeightOfLines <= Box.Y + 0.01f;
    }

    /// <summary>
    /// Divides the text into lines of at most the given width, and returns whether this was possible without cutting a word.
    /// </summary>
    bool BreakLines(float size, float width)
    {
        lines.Clear();
        var isWhole = true;
        var (first, length, height) = (0, 0f, size);
        // The last position where the line may end, and the last position where a phrase ends. A line break between phrases is easier to
        // read.
        var (last, phrase) = (default(Break), default(Break));
        for (var i = 0; i < glyphs.Count; i++)
        {
            var glyph = glyphs[i];
            if (glyph.Character == '\n')
            {
                End(i + 1, length);
                Begin(i + 1);
                continue;
            }
            var advance = (glyph.Glyph.Advance + Gap(glyph.Character)) * (glyph.Size ?? size);
            if (i > first && LineBreaks.IsAllowed(glyphs[i - 1].Character, glyph.Character))
            {
                last = new(i, length, IsAtSpace: false);
                if (LineBreaks.IsBetweenPhrases(glyphs[i - 1].Character, glyph.Character))
                    phrase = last;
            }
            if (length + advance > width + 0.01f && i > first && glyph.Character != ' ')
            {
                var place = phrase.At > first && phrase.Length > length * 0.4f ? phrase : last;
                if (place.At > first)
                {
                    End(place.At, place.Length, place.IsAtSpace);
                    i = place.At - 1;
                    Begin(place.At);
                    continue;
                }
                isWhole = false;
                End(i, length);
                Begin(i);
            }
            if (glyph.Character == ' ')
                last = phrase = new(i + 1, length, IsAtSpace: true);
            length += advance;
            height = Math.Max(height, glyph.Size ?? size);
        }
        if (glyphs.Count > 0)
            End(glyphs.Count, length);
        return isWhole;

        void End(int end, float lineWidth, bool endsAtSpace = false) =>
            lines.Add(new(first, end, lineWidth, height * Fonts.LineHeight, endsAtSpace));

        void Begin(int at) => (first, length, height) = (at, 0, size);
    }

    /// <summary>Returns the extra space that keeps the outlines of neighboring characters apart, as a fraction of the font size.</summary>
    /// <remarks>Only Arabic and Persian digits need it, because they are so narrow that their outlines would touch each other.</remarks>
    float Gap(int character) => Outline != null && character is >= '٠' and <= '٩' or >= '۰' and <= '۹' ? 0.08f : 0;

    void PlaceLines()
    {
        var spacing = MathF.Abs(LineSpacing);
        var height = HeightOfLines;
        var top = ((int)Anchor / 3) switch
        {
            0 => Box.Y,
            1 => (Box.Y + height) / 2,
            _ => height,
        };
        for (var i = 0; i < lines.Count; i++)
        {
            var line = lines[LineSpacing < 0 ? lines.Count - 1 - i : i];
            var x = (Box.X - line.Width) * ((int)Anchor % 3) / 2;
            PlaceLine(line, new(x, top - line.Height / Fonts.LineHeight * Fonts.Ascent));
            top -= line.Height * spacing;
        }
    }

    void PlaceLine(in Line line, Vector2 position)
    {
        Arrange(line);
        for (var i = 0; i < arranged.Count; i++)
        {
            var glyph = arranged[i];
            var (size, gap) = (glyph.Size ?? fittedSize, Gap(glyph.Character));
            var advance = (glyph.Glyph.Advance + gap) * size;
            letters.Add(new(glyph.Index, position + (glyph.Glyph.IsMark ? OffsetOfMark(i) : new(gap / 2, 0)) * size, advance)
            {
                IsRightToLeft = glyph.Depth % 2 == 1,
                Glyph = glyph.Glyph,
                Size = size,
                Color = glyph.Color,
                IsItalic = glyph.IsItalic,
            });
            position.X += advance;
        }
    }

    /// <summary>
    /// Copies the characters of a line to <see cref="arranged"/>, in the order in which they are displayed from left to right.
    /// </summary>
    void Arrange(in Line line)
    {
        arranged.Clear();
        var text = CollectionsMarshal.AsSpan(glyphs)[line.First..line.End];
        // Leave out the space at which a line was broken. In right-to-left text, it would be on the left and push the line aside.
        if (line.EndsAtSpace && text[^1].Depth > 0)
            text = text[..^1];
        arranged.AddRange(text);
        ReadingDirection.Arrange(CollectionsMarshal.AsSpan(arranged), glyph => glyph.Depth);
    }

    /// <summary>
    /// Returns the offset that places a mark, such as an accent, above or below the middle of its letter, as fractions of the font size.
    /// </summary>
    /// <remarks>
    /// In display order, an Arabic mark belongs to the next letter, because its text was reversed, and any other mark to the previous one.
    /// Arabic marks keep a distance from tall and deep letters.
    /// </remarks>
    Vector2 OffsetOfMark(int index)
    {
        const float Air = 0.04f;
        var isReversed = arranged[index].Character is >= 0x600 and < 0x700 or > 0xfb50;
        var step = isReversed ? 1 : -1;
        var carrier = index + step;
        while (carrier >= 0 && carrier < arranged.Count && arranged[carrier].Glyph.IsMark)
            carrier += step;
        if (carrier < 0 || carrier >= arranged.Count)
            return default;
        var (mark, letter) = (arranged[index].Glyph.Ink, arranged[carrier].Glyph);
        var x = letter.Ink.MidX - mark.MidX;
        if (!isReversed)
            return new(x - letter.Advance, 0);
        // The area that a glyph covers is measured downwards from the baseline.
        return new(x, mark.MidY < 0 ? Math.Max(0, mark.Bottom + Air - letter.Ink.Top) : Math.Min(0, mark.Top - Air - letter.Ink.Bottom));
    }

    readonly record struct Break(int At, float Length, bool IsAtSpace);

    readonly record struct Line(int First, int End, float Width, float Height, bool EndsAtSpace);
}
