namespace Pellorin.Ui;

// This part of the class builds the settings screen: a list of cards, each with a single control.
partial class Kit
{
    /// <summary>
    /// Builds a card of the settings screen: the name of a setting, an optional text with its current value, and the button or switch that
    /// changes it.
    /// </summary>
    /// <param name="state">A second text below the name, such as the current value. While it is hidden, it takes no space.</param>
    public static SceneObject Setting(TextLocalization name, TextLocalization? state, SceneObject control) => new("Setting", Box.Fill())
    {
        Picture("card"),
        new Row { Padding = new(18, 8, 14, 14), Spacing = 12, Align = Anchor.Left },
        state == null ? new("Name", Box.Fill()) { SettingName(name) } : Texts(name, state),
        control,
    };

    static SceneObject SettingName(TextLocalization name) => new("Text", Box.Fill())
    {
        new Label { FontSize = 23, SmallestSize = 15, IsBold = true, Wraps = true, Color = Ink, Anchor = Anchor.Left }, name,
    };

    /// <summary>Builds the list of cards on the settings screen.</summary>
    /// <remarks>Two cards stand side by side if the window is wide enough, and a long list scrolls.</remarks>
    public static SceneObject Settings(params SceneObject[] settings)
    {
        var rows = new SceneObject("Rows", Box.Top())
        {
            new Grid(400, 92) { FillsLines = true, Spacing = new(14), Align = Anchor.TopLeft },
        };
        foreach (var setting in settings)
            rows.Add(setting);
        return new("Settings", Box.Fill()) { new ScrollView(), rows, Scrollbar() };
    }
}
