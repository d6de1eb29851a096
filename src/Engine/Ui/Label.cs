using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Displays a text in a box.</summary>
/// <remarks>
/// Persian letters must already be joined, and <see cref="ReadingDirection"/> marks set their order. Touches go through a label by default.
/// </remarks>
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

    /// <summary>The displayed text. It may contain tags such as <c>&lt;color=#ff0000&gt;</c>.</summary>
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

    /// <summary>The position of the text in its box. In a box for right-to-left text, left and right are swapped.</summary>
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

    /// <summary>
    /// The distance between lines, as a multiple of the font's line height. With a negative value, the lines run from bottom to top.
    /// </summary>
    public float LineSpacing
    {
        get => Layout.LineSpacing;
        set
        {
            Layout.LineSpacing = value;
            Resized();
        }
    }

    /// <summary>Whether text that is wider than the box continues on the next line.</summary>
    public bool Wraps
    {
        get => Layout.Wraps;
        set
        {
            Layout.Wraps = value;
            Resized();
        }
    }

    /// <summary>The minimum font size to which a text shrinks if it is too large for its box. With 0, the text does not shrink.</summary>
    public float SmallestSize
    {
        get => Layout.SmallestSize;
        set => Layout.SmallestSize = value;
    }

    /// <summary>
    /// The length of the visible part at the start of the text, including its tags, so that a text can appear letter by letter.
    /// </summary>
    /// <remarks>The hidden characters keep their space.</remarks>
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

    /// <summary>Returns the width of the given Unicode character in this label's font, size and style.</summary>
    public float AdvanceOf(int character) => Layout.AdvanceOf(character);

    /// <summary>The characters of the text with their positions, measured from the box's bottom left corner.</summary>
    public ReadOnlySpan<Letter> Letters
    {
        get
        {
            PlaceText();
            return Layout.Letters;
        }
    }

    public float PreferredWidth => askedWidth ??= Layout.PreferredWidth;

    public float PreferredHeight(float width)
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
