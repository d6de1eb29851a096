using System.Text;

namespace Pellorin.Ui;

// This part of the class builds progress bars, switches and text fields.
partial class Kit
{
    /// <summary>Builds a progress bar that also displays its value as text.</summary>
    /// <remarks>The text is a time, a ratio or a percentage, depending on the format of the bar.</remarks>
    public static SceneObject Bar(CustomSlider bar, float width = 260)
    {
        bar.Interactable = false;
        bar.DisabledColor = Color.White;
        bar.label = Caption(20);
        return new("Bar", new Box(width, 36))
        {
            Picture("bar-back"),
            bar,
            // The filled part is longer than its value requires, so that its rounded end is complete even at a low value.
            new SceneObject("Track", Box.Fill(new(5, 5, 31, 5)))
            {
                (bar.rectFill = new("Fill", Box.Fill(new(0, 0, -26, 0))) { Picture("bar-fill") }),
            },
            new SceneObject("Text", Box.Fill(new(14, 2, 14, 4))) { bar.label },
        };
    }

    /// <summary>Builds a round button with an image and a name below it, for a tool bar.</summary>
    /// <remarks>Such tool bars leave the city visible.</remarks>
    public static SceneObject Tool(string picture, Button button, TextLocalization name) => Tool(Picture(picture), button, name);

    /// <summary>Builds a round button with an image and a name below it, for a tool bar.</summary>
    /// <remarks>Such tool bars leave the city visible.</remarks>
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

    /// <summary>Builds a text field with an optional name above it.</summary>
    public static SceneObject Field(TextLocalization? name, TextInput input)
    {
        var field = new SceneObject("Field", Box.Top()) { new Column { Spacing = 4 } };
        if (name != null)
            field.Add(Line(name, 20, 28));
        field.Add(FieldWithoutName(Box.Top(58), input));
        return field;
    }

    /// <summary>Creates the input component of a text field for the name of a player or tribe.</summary>
    /// <remarks>
    /// The field accepts more characters than a name may have, so that the game can reject a long name instead of cutting it off.
    /// </remarks>
    public static TextInput NameInput() => new() { MaxLength = 40 };

    /// <summary>
    /// Creates the input component of a text field for a phone number, which accepts only digits and the usual separators.
    /// </summary>
    /// <remarks><see cref="Toolbox.ToPhoneNumber"/> converts the text.</remarks>
    public static TextInput PhoneInput() => new()
    {
        MaxLength = 24, Accepts = sign => Rune.IsDigit(sign) || sign.IsAscii && "+-() ".Contains((char)sign.Value),
    };

    /// <summary>Creates the input component of a text field for a text that other players read, such as a chat message.</summary>
    /// <remarks>The field does not accept emoji and other characters that <see cref="Toolbox.ChatMessageCorrection"/> removes.</remarks>
    public static TextInput MessageInput(int maxLength) => new()
    {
        MaxLength = maxLength, Accepts = sign => Toolbox.FilterWhiteList(sign.ToString()) != "",
    };

    /// <summary>Builds a text field without a name above it.</summary>
    /// <remarks>The whole field reacts to touches, not only its text.</remarks>
    public static SceneObject FieldWithoutName(Box box, TextInput input)
    {
        input.Display ??= text => PersianFixer.ForLabel(text.AsTyped(), showJoinerX: true);
        (input.FontSize, input.Color, input.TouchArea) = (24, Ink, box);
        return new("Paper", box) { Picture("field"), new SceneObject("Text", Box.Fill(new(20, 4, 20, 6))) { input } };
    }

    /// <summary>
    /// Builds the line below a text field that displays an error message until the player changes the text in one of the given fields.
    /// </summary>
    /// <remarks>
    /// The line always takes up space, so that the button below does not move when an error appears. A message with two lines extends into
    /// the gaps above and below.
    /// </remarks>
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
