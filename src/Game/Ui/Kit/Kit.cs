namespace Pellorin.Ui;

/// <summary>
/// Builds the common parts of the user interface, such as texts, buttons and lists, so that they look the same everywhere.
/// </summary>
public static partial class Kit
{
    /// <summary>The color of text on a light background.</summary>
    public static readonly Color Ink = Color.Parse("#352a7a");

    /// <summary>
    /// The dark blue color of the night sky behind the user interface, which is also used for the outlines of light texts.
    /// </summary>
    public static readonly Color Night = Color.Parse("#1d1448");

    public static readonly Color Paper = Color.Parse("#fff7ea");

    /// <summary>The color of error messages on a light background.</summary>
    public static readonly Color Alarm = Color.Parse("#d8273c");

    /// <summary>Returns the image with the given name from the images of the user interface (folder "Gui").</summary>
    public static Sprite? Sprite(string name) => ResourceManager.GetSprite(name, ResourceManager.AtlasName.gui);

    public static Picture Picture(string name) => new(Sprite(name));

    /// <summary>Builds an object that displays the image with the given name at a fixed size.</summary>
    /// <remarks>The image keeps its proportions. The object can be placed in a row or column.</remarks>
    public static SceneObject Icon(string name, float size) => Icon(name, size, size);

    /// <summary>Builds an object that displays the image with the given name at a fixed size.</summary>
    /// <remarks>The image keeps its proportions. The object can be placed in a row or column.</remarks>
    public static SceneObject Icon(string name, float width, float height) =>
        new(name, new Box(width, height)) { new Picture(Sprite(name)) { PreservesAspect = true } };

    /// <summary>
    /// Groups parts of a row so that they stay side by side in a narrow window, where the other parts of the row are stacked.
    /// </summary>
    public static SceneObject SideBySide(float spacing, params SceneObject[] parts)
    {
        var view = new SceneObject("SideBySide", new Box()) { new Row { Spacing = spacing, Align = Anchor.Center } };
        foreach (var part in parts)
            view.Add(part);
        return view;
    }

    /// <summary>Builds a paragraph of dark text that wraps within the available width.</summary>
    /// <remarks>The height of the paragraph follows its text.</remarks>
    public static SceneObject Paragraph(TextLocalization text, float fontSize = 28) => new("Text", Box.Top())
    {
        new Label { FontSize = fontSize, Color = Ink, Wraps = true, LineSpacing = 1.1f },
        text,
    };

    /// <summary>Builds a button with a text.</summary>
    /// <param name="color">The color: "green" for yes, "red" for no, "orange" to stand out, "blue" for everything else.</param>
    public static SceneObject Button(string color, TextLocalization text, Button button, float width = 240) =>
        new("Button", new Box(width, 76))
    {
        Picture("button-" + color),
        button,
        new SceneObject("Text", Box.Fill(new(18, 4, 18, 14))) { Caption(27), text },
    };

    /// <summary>
    /// Returns an invisible child object that extends the touch area of a small button by the given margin on every side.
    /// </summary>
    public static SceneObject TouchMargin(float margin) => new("Reach", Box.Fill(-margin)) { new Picture(Color.Clear) };

    /// <summary>Builds the scrollbar on the right of a scroll view, or below a horizontal one.</summary>
    /// <remarks>The scrollbar is visible only while the content is larger than the view.</remarks>
    /// <param name="gap">The space between the view and the scrollbar, in design units. If it is negative, they overlap.</param>
    public static SceneObject Scrollbar(float gap = 4, bool isHorizontal = false)
    {
        var box = isHorizontal ? Box.Bottom(10, -10 - gap) : Box.Right(10, -10 - gap);
        box.IgnoresLayout = box.IgnoresClip = true;
        return new("Scrollbar", box)
        {
            new Scrollbar { IsHorizontal = isHorizontal },
            new SceneObject("Handle", Box.Fill()) { Picture("scrollbar") },
            TouchMargin(4),
        };
    }

    /// <summary>Creates a label for a short, light text with a dark outline, which is readable on colored backgrounds.</summary>
    /// <remarks>A text that is too long shrinks.</remarks>
    public static Label Caption(float fontSize) =>
        new() { FontSize = fontSize, SmallestSize = fontSize / 2, IsBold = true, Color = Paper, Outline = new(3, Night) };
}
