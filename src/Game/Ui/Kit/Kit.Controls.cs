using System.Text;

namespace Pellorin.Ui;

// Progress bars, switches and text fields.
partial class Kit
{
    /// <summary>
    /// Builds a progress bar. Its text displays the value as a time, a ratio or a percentage, depending on the format of the bar.
    /// </summary>
    public static SceneObject Bar(CustomSlider bar, float width = 260)
    {
        bar.Interactable = false;
        bar.DisabledColor = Color.White;
        bar.label = Caption(20);
        return new("Bar", new Box(width, 36))
        {
            Picture("bar-back"),
            bar,
            // Even at the lowest value, the filled part is wide enough for its rounded end.
            new SceneObject("Track", Box.Fill(new(5, 5, 31, 5)))
            {
                (bar.rectFill = new("Fill", Box.Fill(new(0, 0, -26, 0))) { Picture("bar-fill") }),
            },
            new SceneObject("Text", Box.Fill(new(14, 2, 14, 4))) { bar.label },
        };
    }

    /// <summary>Builds a round button with its name below it, for tool bars that leave the city visible.</summary>
    public static SceneObject Tool(string picture, Button button, TextLocalization name) => Tool(Picture(picture), button, name);

    /// <summary>Builds a round button with its name below it, for tool bars that leave the city visible.</summary>
    public static SceneObject Tool(Picture picture, Button button, TextLocalization name) => new("Tool", new Box(130, 80))
    {
        button,
        new SceneObject("Picture", Box.At(0, 0, 58, 58, Anchor.Top)) { picture },
        new SceneObject("Name", Box.Bottom(24)) { Caption(19), name },
    };

    /// <summary>Builds a switch with two positions, on and off.</summary>
    public static SceneObject Switch(ToggleButton toggle)
    {
        (toggle.onSprite, toggle.offSprite) = (Sprite("switch-on"), Sprite("switch-off"));
        return new("Switch", new Box(98, 54)) { (toggle.icon = Picture("switch-off")), toggle };
    }

    /// <summary>Builds a text field, below its name if it has one.</summary>
    public static SceneObject Field(TextLocalization? name, TextInput input)
    {
        var field = new SceneObject("Field", Box.Top()) { new Column { Spacing = 4 } };
        if (name != null)
            field.Add(Line(name, 20, 28));
        field.Add(FieldWithoutName(Box.Top(58), input));
        return field;
    }

    /// <summary>
    /// Creates the input of a text field for a name. It accepts more characters than a name may have, so that the game can reject a long
    /// name instead of cutting it off.
    /// </summary>
    public static TextInput NameInput() => new() { MaxLength = 40 };

    /// <summary>
    /// Creates the input of a text field for a phone number. It accepts digits and the usual separators, and <see
    /// cref="Toolbox.ToPhoneNumber"/> converts the text.
    /// </summary>
    public static TextInput PhoneInput() => new()
    {
        MaxLength = 24, Accepts = sign => Rune.IsDigit(sign) || sign.IsAscii && "+-() ".Contains((char)sign.Value),
    };

    /// <summary>Builds a text field without a name. The whole field reacts to touches, not only its text.</summary>
    public static SceneObject FieldWithoutName(Box box, TextInput input)
    {
        input.Display ??= text => PersianFixer.ForLabel(text.AsTyped(), Localization.instance?.isRTL == true);
        (input.FontSize, input.Color, input.TouchArea) = (24, Ink, box);
        return new("Paper", box) { Picture("field"), new SceneObject("Text", Box.Fill(new(20, 4, 20, 6))) { input } };
    }

    /// <summary>
    /// Builds the line that displays an error below a text field. Its space is always reserved, so that the button below does not move when
    /// an error appears.
    /// </summary>
    /// <remarks>A second line of text extends into the gaps around it.</remarks>
    /// <param name="text">The error message.</param>
    /// <param name="about">The text fields to which the error refers. A change in one of them clears the error.</param>
    public static SceneObject Error(TextLocalization text, params ReadOnlySpan<TextInput> about)
    {
        foreach (var input in about)
            input.Changed += _ => text.SetText(false, "");
        return new("ErrorRoom", Box.Top(24))
        {
            new SceneObject("Error", Box.Fill(new(0, -16, 0, -16)))
            {
                new Label { FontSize = 22, SmallestSize = 14, IsBold = true, Wraps = true, Color = Alarm }, text,
            },
        };
    }
}
