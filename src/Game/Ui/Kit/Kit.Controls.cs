using System.Text;

namespace Pellorin.Ui;

/// <summary>Bars, switches and fields.</summary>
partial class Kit
{
    /// <summary>How much is done or left. The value's format writes a time, a ratio or a share on it.</summary>
    public static SceneObject Bar(CustomSlider bar, float width = 260)
    {
        bar.Interactable = false;
        bar.DisabledColor = Color.White;
        bar.label = Caption(20);
        return new("Bar", new Box(width, 36))
        {
            Picture("bar-back"),
            bar,
            // the round end of the light is there from the beginning
            new SceneObject("Track", Box.Fill(new(5, 5, 31, 5)))
            {
                (bar.rectFill = new("Fill", Box.Fill(new(0, 0, -26, 0))) { Picture("bar-fill") }),
            },
            new SceneObject("Text", Box.Fill(new(14, 2, 14, 4))) { bar.label },
        };
    }

    /// <summary>A round button with its name below, for a narrow strip that leaves the city to be seen.</summary>
    public static SceneObject Tool(string picture, Button button, TextLocalization name) => Tool(Picture(picture), button, name);

    /// <inheritdoc cref="Tool(string, Engine.Button, TextLocalization)"/>
    public static SceneObject Tool(Picture picture, Button button, TextLocalization name) => new("Tool", new Box(130, 80))
    {
        button,
        new SceneObject("Picture", Box.At(0, 0, 58, 58, Anchor.Top)) { picture },
        new SceneObject("Name", Box.Bottom(24)) { Caption(19), name },
    };

    /// <summary>On or off.</summary>
    public static SceneObject Switch(ToggleButton toggle)
    {
        (toggle.onSprite, toggle.offSprite) = (Sprite("switch-on"), Sprite("switch-off"));
        return new("Switch", new Box(98, 54)) { (toggle.icon = Picture("switch-off")), toggle };
    }

    /// <summary>A text to write, below its name if it has one.</summary>
    public static SceneObject Field(TextLocalization? name, TextInput input)
    {
        var field = new SceneObject("Field", Box.Top()) { new Column { Spacing = 4 } };
        if (name != null)
            field.Add(Line(name, 20, 28));
        field.Add(BareField(Box.Top(58), input));
        return field;
    }

    /// <summary>For a field: a name. It takes more letters than a name may have, so that none is cut: who writes too many is told so.</summary>
    public static TextInput NameInput() => new() { MaxLength = 40 };

    /// <summary>For a field: a phone number, with what people write between its digits. <see cref="Toolbox.ToPhoneNumber"/> reads it.</summary>
    public static TextInput PhoneInput() => new()
    {
        MaxLength = 24, Accepts = sign => Rune.IsDigit(sign) || sign.IsAscii && "+-() ".Contains((char)sign.Value),
    };

    /// <summary>One without a name. All of it takes touches, also around the text.</summary>
    public static SceneObject BareField(Box box, TextInput input)
    {
        input.Display ??= text => PersianFixer.ForLabel(text.AsTyped(), Localization.instance?.isRTL == true);
        (input.FontSize, input.Color, input.Paper) = (24, Ink, box);
        return new("Paper", box) { Picture("field"), new SceneObject("Text", Box.Fill(new(20, 4, 20, 6))) { input } };
    }

    /// <summary>
    /// Says what is wrong with what was written. It has its room before, or the button below would move away; a second line reaches
    /// into the gaps around it.
    /// </summary>
    /// <param name="text">What to say.</param>
    /// <param name="about">With the next letter there it is no longer true.</param>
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
