namespace Pellorin.Ui;

/// <summary>The parts that all of the user interface is made of: colours, texts and buttons that look alike everywhere.</summary>
public static partial class Kit
{
    /// <summary>Texts on paper.</summary>
    public static readonly Color Ink = Color.Parse("#352a7a");

    /// <summary>The sky behind everything, and the outline of light texts.</summary>
    public static readonly Color Night = Color.Parse("#1d1448");

    public static readonly Color Paper = Color.Parse("#fff7ea");

    /// <summary>What is wrong, said on paper.</summary>
    public static readonly Color Alarm = Color.Parse("#d8273c");

    /// <summary>A picture of the folder "Gui".</summary>
    public static Sprite? Sprite(string name) => ResourceManager.GetSprite(name, ResourceManager.AtlasName.gui);

    public static Picture Picture(string name) => new(Sprite(name));

    /// <summary>A picture as large as a line or column of others needs it.</summary>
    public static SceneObject Icon(string name, float size) => Icon(name, size, size);

    /// <inheritdoc cref="Icon(string, float)"/>
    public static SceneObject Icon(string name, float width, float height) =>
        new(name, new Box(width, height)) { new Picture(Sprite(name)) { PreservesAspect = true } };

    /// <summary>What stays together in a narrow row, where other parts stand one below the other.</summary>
    public static SceneObject SideBySide(float spacing, params SceneObject[] parts)
    {
        var view = new SceneObject("SideBySide", new Box()) { new Row { Spacing = spacing, Align = Anchor.Center } };
        foreach (var part in parts)
            view.Add(part);
        return view;
    }

    /// <summary>A paragraph that is as high as its text.</summary>
    public static SceneObject Paragraph(TextLocalization text, float fontSize = 28) => new("Text", Box.Top())
    {
        new Label { FontSize = fontSize, Color = Ink, Wraps = true, LineSpacing = 1.1f },
        text,
    };

    /// <param name="color">Part of the picture's name: green for yes, red for no, blue for the rest.</param>
    public static SceneObject Button(string color, TextLocalization text, Button button, float width = 240) => new("Button", new Box(width, 76))
    {
        Picture("button-" + color),
        button,
        new SceneObject("Text", Box.Fill(new(18, 4, 18, 14))) { Caption(27), text },
    };

    /// <summary>A part of something small, which a finger that misses it by so much still meets.</summary>
    public static SceneObject Reach(float margin) => new("Reach", Box.Fill(-margin)) { new Picture(Color.Clear) };

    /// <summary>Stands at the right edge of a scroll view, inside it, and shows only while there is something to scroll.</summary>
    public static SceneObject Scrollbar() =>
        new("Scrollbar", new Box(10) { AnchorMin = new(1, 0), AnchorMax = Vector2.One, Pivot = new(1, 0.5f), Floats = true })
        {
            new Scrollbar(),
            new SceneObject("Handle", Box.Fill()) { Picture("scrollbar") },
        };

    /// <summary>A short light text on something coloured. One that is too long shrinks.</summary>
    public static Label Caption(float fontSize) =>
        new() { FontSize = fontSize, SmallestSize = fontSize / 2, IsBold = true, Color = Paper, Outline = new(3, Night) };
}
