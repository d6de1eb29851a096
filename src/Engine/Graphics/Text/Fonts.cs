using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>The shape of a character in one font, with its measurements as fractions of the font size.</summary>
sealed class Glyph(FontFace face, ushort id, float advance, SKRect ink)
{
    public FontFace Face => face;
    public ushort Id => id;
    public float Advance => advance;
    public SKRect Ink => ink;

    /// <summary>Whether this is a mark, such as an accent, that is placed above or below a letter and takes no space itself.</summary>
    public bool IsMark { get; init; }

    /// <summary>Whether this is a Persian or Arabic letter that slightly overlaps a joined letter on its right.</summary>
    /// <remarks>Also true for the tatweel, a line that lengthens a word.</remarks>
    public bool IsJoined { get; init; }

    public bool IsVisible => ink.Width > 0;
}

/// <summary>
/// Finds a font for each character: one of the game's own fonts or, if none of them contains the character, a font of the system.
/// </summary>
/// <remarks>
/// The game's fonts are round and go well together. They contain Latin, Persian, Arabic, Russian, Japanese and Korean letters. Persian and
/// Arabic letters arrive as presentation forms.
/// </remarks>
public static class Fonts
{
    /// <summary>The font families in which text is drawn, the preferred ones first.</summary>
    /// <remarks>
    /// A character is drawn in the first family that contains it. The first three lines start with the game's own fonts, which ./play
    /// installs. The most similar ones of Windows and macOS follow. Japanese and Korean fonts are late in the list, because they also
    /// contain Latin and Russian letters.
    /// </remarks>
    static readonly string[] families =
    [
        "Quicksand", "Noto Sans Arabic", "Comfortaa", RoundBold, "Century Gothic", "Avenir Next", "Segoe UI", "Tahoma",
        "MotoyaLMaru", "Hiragino Maru Gothic ProN", "HGMaruGothicMPRO", "Yu Gothic UI",
        "NanumSquareRound", "Apple SD Gothic Neo", "Malgun Gothic",
        "DejaVu Sans",
    ];

    /// <summary>A font family that contains only bold letters, although it reports them as regular.</summary>
    const string RoundBold = "Arial Rounded MT Bold";

    /// <summary>The distance from one line to the next, as a fraction of the font size.</summary>
    internal const float LineHeight = 1.3f;

    /// <summary>The distance from the top of a line down to its baseline, as a fraction of the font size.</summary>
    internal const float Ascent = 1f;

    static readonly Dictionary<int, Glyph>[] glyphs = [[], []];
    static readonly List<FontFace>[] faces = [LoadFaces(bold: false), LoadFaces(bold: true)];

    /// <summary>Whether digits are drawn in their Persian shapes instead of the Arabic ones.</summary>
    /// <remarks>Texts contain Arabic digits (U+0660 to U+0669) for both languages, and three of them look different in Persian.</remarks>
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

    /// <summary>Returns the glyph (the shape) of a character from the first font that contains the character.</summary>
    /// <remarks>The result is cached.</remarks>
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

        // A character that no font contains is drawn as an empty box.
        var face = own.Find(face => face.GlyphOf(character) != 0) ?? FindSystemFont(character, bold) ?? own[0];
        var glyph = face.GlyphOf(character);
        var (advance, ink) = face.Measure(glyph);
        var isMark = category == UnicodeCategory.NonSpacingMark || character is >= 0xfc5e and <= 0xfc63;
        return new(face, glyph, isMark ? 0 : advance, ink)
        {
            IsMark = isMark,
            IsJoined = !isMark && character is 0x640 or >= 0xfb50 and < 0xff00,
        };
    }

    /// <summary>Returns a font of the operating system that contains the given character, or null if there is none.</summary>
    /// <remarks>
    /// Other characters need their own search: a font that was found for Korean may also contain Japanese characters, but in shapes that
    /// are wrong in Japanese.
    /// </remarks>
    static FontFace? FindSystemFont(int character, bool bold)
    {
        string[]? language = character is >= 0x2e80 and <= 0x9fff ? ["ja"] : null;
        return SKFontManager.Default.MatchCharacter(null, StyleOf(bold), language, character) is { } typeface ? new(typeface, bold) : null;
    }

    static SKFontStyle StyleOf(bool bold) => bold ? SKFontStyle.Bold : SKFontStyle.Normal;

    static List<FontFace> LoadFaces(bool bold)
    {
        var found = new List<FontFace>();
        foreach (var family in families)
            if ((bold || family != RoundBold) && SKFontManager.Default.MatchFamily(family, StyleOf(bold)) is { } typeface
                && typeface.FamilyName == family)
                found.Add(new(typeface, bold && family != RoundBold));
        if (found.Count == 0)
            found.Add(new(SKTypeface.Default, bold));
        return found;
    }
}
