using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>A character in the font that has it. Lengths are shares of the font size.</summary>
sealed class Glyph(FontFace face, ushort id, float advance, SKRect ink)
{
    public FontFace Face => face;
    public ushort Id => id;
    public float Advance => advance;
    public SKRect Ink => ink;

    /// <summary>A mark that stands on or below a neighbour and takes no room itself.</summary>
    public bool IsMark { get; init; }

    public bool IsVisible => ink.Width > 0;
}

/// <summary>
/// The game's letters, from round fonts that go well together: Latin, Persian and Arabic ones (these arrive as presentation
/// forms), Russian, Japanese and Korean ones. Where one is missing, and for all other letters, the system's fonts help out.
/// </summary>
public static class Fonts
{
    /// <summary>
    /// A letter is drawn in the first of them that has it. In each line stand the game's own, which ./play installs, and then those of
    /// Windows and macOS that are most like them. Japanese and Korean ones come late: they also have Latin and Russian letters.
    /// </summary>
    static readonly string[] families =
    [
        "Quicksand", "Noto Sans Arabic", "Comfortaa", RoundBold, "Century Gothic", "Avenir Next", "Segoe UI", "Tahoma",
        "MotoyaLMaru", "Hiragino Maru Gothic ProN", "HGMaruGothicMPRO", "Yu Gothic UI",
        "NanumSquareRound", "Apple SD Gothic Neo", "Malgun Gothic",
        "DejaVu Sans",
    ];

    /// <summary>It has only bold letters, but calls them regular.</summary>
    const string RoundBold = "Arial Rounded MT Bold";

    /// <summary>From one line's letters to the next one's, and from a line's top down to its letters, as shares of the font size.</summary>
    internal const float LineHeight = 1.3f;
    internal const float Ascent = 1f;

    static readonly Dictionary<int, Glyph>[] glyphs = [[], []];
    static readonly List<FontFace>[] faces = [LoadFaces(bold: false), LoadFaces(bold: true)];

    /// <summary>Texts bring Arabic digits (U+0660 to U+0669) for Persian ones, too, three of which look otherwise.</summary>
    public static bool HasPersianDigits
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var known in glyphs)
                lock (known)
                    known.Clear();
        }
    } = true;

    internal static Glyph Find(int character, bool bold)
    {
        var known = glyphs[bold ? 1 : 0];
        lock (known)
        {
            if (!known.TryGetValue(character, out var glyph))
                known[character] = glyph = Search(character, bold);
            return glyph;
        }
    }

    static Glyph Search(int character, bool bold)
    {
        if (HasPersianDigits && character is >= 0x660 and <= 0x669)
            character += 0x6f0 - 0x660;

        var own = faces[bold ? 1 : 0];
        var category = Rune.IsValid(character) ? Rune.GetUnicodeCategory(new Rune(character)) : default;
        if (category is UnicodeCategory.Format or UnicodeCategory.Control || character is >= 0xfe00 and <= 0xfe0f)
            return new(own[0], 0, 0, default);

        // a character that no font has shows as an empty box
        var face = own.Find(face => face.GlyphOf(character) != 0) ?? AskSystem(character, bold) ?? own[0];
        var glyph = face.GlyphOf(character);
        var (advance, ink) = face.Measure(glyph);
        var isMark = category == UnicodeCategory.NonSpacingMark || character is >= 0xfc5e and <= 0xfc63;
        return new(face, glyph, isMark ? 0 : advance, ink) { IsMark = isMark };
    }

    /// <summary>For this character alone: a font that was found for Korean may have kanji, too, in shapes that no Japanese writes.</summary>
    static FontFace? AskSystem(int character, bool bold)
    {
        string[]? language = character is >= 0x2e80 and <= 0x9fff ? ["ja"] : null;
        return SKFontManager.Default.MatchCharacter(null, StyleOf(bold), language, character) is { } typeface ? new(typeface, bold) : null;
    }

    static SKFontStyle StyleOf(bool bold) => bold ? SKFontStyle.Bold : SKFontStyle.Normal;

    static List<FontFace> LoadFaces(bool bold)
    {
        var found = new List<FontFace>();
        foreach (var family in families)
            if ((bold || family != RoundBold) && SKFontManager.Default.MatchFamily(family, StyleOf(bold)) is { } typeface && typeface.FamilyName == family)
                found.Add(new(typeface, bold && family != RoundBold));
        if (found.Count == 0)
            found.Add(new(SKTypeface.Default, bold));
        return found;
    }
}
