namespace Pellorin.Ui;

/// <summary>Settings: cards with one control each.</summary>
partial class Kit
{
    /// <param name="name">What it is.</param>
    /// <param name="state">More about it; it gives its line to the name while it is off.</param>
    /// <param name="control">A button or switch.</param>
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

    /// <summary>Two beside each other where there is room. They scroll if there are more than there is room for.</summary>
    public static SceneObject Settings(params SceneObject[] settings)
    {
        var rows = new SceneObject("Rows", Box.Top()) { new Grid(400, 92) { FillsLines = true, Spacing = new(14), Align = Anchor.TopLeft } };
        foreach (var setting in settings)
            rows.Add(setting);
        return new("Settings", Box.Fill()) { new ScrollView(), rows };
    }
}
