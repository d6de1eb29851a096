using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A text in its box. Persian arrives shaped; <see cref="ReadingDirection"/> tells in which order. Touches go through.</summary>
public class Label : Graphic, IContent
{
    float? askedWidth, askedHeight;
    float heightFor;

    public Label(string text = "")
    {
        Layout.Text = text;
        CatchesTouches = false;
    }

    protected TextLayout Layout { get; } = new();

    /// <summary>May hold tags such as <c>&lt;color=#ff0000&gt;</c>.</summary>
    public virtual string Text
    {
        get => Layout.Text;
        set
        {
            if (Layout.Text == value)
                return;
            Layout.Text = value;
            Resized();
        }
    }

    public float FontSize
    {
        get => Layout.FontSize;
        set
        {
            Layout.FontSize = value;
            Resized();
        }
    }

    /// <summary>Where the text stands in its box; mirrored with it.</summary>
    public Anchor Anchor { get; set; } = Anchor.Center;

    public bool IsBold
    {
        get => Layout.IsBold;
        set
        {
            Layout.IsBold = value;
            Resized();
        }
    }

    public bool IsItalic
    {
        get => Layout.IsItalic;
        set => Layout.IsItalic = value;
    }

    /// <summary>Times the font's own line height; below 0 the lines run upwards.</summary>
    public float LineSpacing
    {
        get => Layout.LineSpacing;
        set
        {
            Layout.LineSpacing = value;
            Resized();
        }
    }

    /// <summary>Breaks lines at the box's width.</summary>
    public bool Wraps
    {
        get => Layout.Wraps;
        set
        {
            Layout.Wraps = value;
            Resized();
        }
    }

    /// <summary>Leaves out the lines that do not fit in the box.</summary>
    public bool Truncates
    {
        get => Layout.Truncates;
        set => Layout.Truncates = value;
    }

    /// <summary>A text that is too large for its box shrinks, but not below this font size. 0: it does not.</summary>
    public float SmallestSize
    {
        get => Layout.SmallestSize;
        set => Layout.SmallestSize = value;
    }

    /// <summary>Only what stands before this index shows, and all of the text keeps its place.</summary>
    public int ShownLength
    {
        get => Layout.ShownLength;
        set => Layout.ShownLength = value;
    }

    public TextShadow? Shadow
    {
        get => Layout.Shadow;
        set => Layout.Shadow = value;
    }

    public TextOutline? Outline
    {
        get => Layout.Outline;
        set => Layout.Outline = value;
    }

    /// <summary>The way from a character to the next one, in this font, size and style.</summary>
    public float AdvanceOf(int character) => Layout.AdvanceOf(character);

    /// <summary>The letters in their places, seen from the box's bottom left corner.</summary>
    public ReadOnlySpan<Letter> Letters
    {
        get
        {
            PlaceText();
            return Layout.Letters;
        }
    }

    public float AskedWidth => askedWidth ??= Layout.PreferredWidth;

    public float AskedHeight(float width)
    {
        if (askedHeight != null && heightFor == width)
            return askedHeight.Value;
        heightFor = width;
        Layout.Box = new(width, Layout.Box.Y);
        return (askedHeight = Layout.PreferredHeight).Value;
    }

    protected internal override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
    {
        PlaceText();
        painter.Draw(Layout, placement, color);
    }

    protected void PlaceText()
    {
        Layout.Box = Box.ActualSize;
        Layout.Anchor = Box.IsRightToLeft ? Anchor.Mirrored() : Anchor;
    }

    void Resized()
    {
        askedWidth = askedHeight = null;
        if (SceneObject != null)
            Box.ContentResized();
    }
}
