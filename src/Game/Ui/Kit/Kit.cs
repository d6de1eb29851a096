namespace Pellorin.Ui;

/// <summary>
/// Builds the common parts of the user interface, such as texts, buttons and lists, so that they look the same everywhere.
/// </summary>
public static partial class Kit
{
    /// <summary>The colour of text on a light background.</summary>
    public static readonly Color Ink = Color.Parse("#352a7a");

    /// <summary>The dark blue of the sky behind the user interface, which is also the outline of light texts.</summary>
    public static readonly Color Night = Color.Parse("#1d1448");

    public static readonly Color Paper = Color.Parse("#fff7ea");

    /// <summary>The colour of error messages on a light background.</summary>
    public static readonly Color Alarm = Color.Parse("#d8273c");

    /// <summary>Returns the sprite with the given name from the folder "Gui".</summary>
    public static Sprite? Sprite(string name) => ResourceManager.GetSprite(name, ResourceManager.AtlasName.gui);

    public static Picture Picture(string name) => new(Sprite(name));

    /// <summary>Builds an image of a fixed size for a row or column. The image keeps its proportions.</summary>
    public static SceneObject Icon(string name, float size) => Icon(name, size, size);

    /// <summary>Builds an image of a fixed size for a row or column. The image keeps its proportions.</summary>
    public static SceneObject Icon(string name, float width, float height) =>
        new(name, new Box(width, height)) { new Picture(Sprite(name)) { PreservesAspect = true } };

    /// <summary>Groups parts that stay side by side in a narrow window, while the other parts of the same row are stacked.</summary>
    public static SceneObject SideBySide(float spacing, params SceneObject[] parts)
    {
        var view = new SceneObject("SideBySide", new Box()) { new Row { Spacing = spacing, Align = Anchor.Center } };
        foreach (var part in parts)
            view.Add(part);
        return view;
    }

    /// <summary>Builds a paragraph of text that wraps. Its height follows the text.</summary>
    public static SceneObject Paragraph(TextLocalization text, float fontSize = 28) => new("Text", Box.Top())
    {
        new Label { FontSize = fontSize, Color = Ink, Wraps = true, LineSpacing = 1.1f },
        text,
    };

    /// <summary>Builds a button with a text.</summary>
    /// <param name="color">The colour of the button: "green" for yes, "red" for no, "blue" for everything else.</param>
    public static SceneObject Button(string color, TextLocalization text, Button button, float width = 240) =>
        new("Button", new Box(width, 76))
    {
        Picture("button-" + color),
        button,
        new SceneObject("Text", Box.Fill(new(18, 4, 18, 14))) { Caption(27), text },
    };

    /// <summary>
    /// Returns an invisible child object that extends the touch area of a small button. The margin is added on every side, in design units.
    /// </summary>
    public static SceneObject TouchMargin(float margin) => new("Reach", Box.Fill(-margin)) { new Picture(Color.Clear) };

    /// <summary>
    /// Builds the scrollbar at the right edge of a scroll view. It is visible only while the content is larger than the view.
    /// </summary>
    public static SceneObject Scrollbar() =>
        new("Scrollbar", new Box(10) { AnchorMin = new(1, 0), AnchorMax = Vector2.One, Pivot = new(1, 0.5f), IgnoresLayout = true })
        {
            new Scrollbar(),
            new SceneObject("Handle", Box.Fill()) { Picture("scrollbar") },
        };

    /// <summary>Creates a short, light text with a dark outline, for coloured backgrounds. A text that is too long shrinks.</summary>
    public static Label Caption(float fontSize) =>
        new() { FontSize = fontSize, SmallestSize = fontSize / 2, IsBold = true, Color = Paper, Outline = new(3, Night) };
}
