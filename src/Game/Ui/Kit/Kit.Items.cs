namespace Pellorin.Ui;

/// <summary>Items, prices and numbers.</summary>
partial class Kit
{
    /// <summary>An item's picture with its amount.</summary>
    public static SceneObject Item(ItemAmount item, float size = 76) => new("Item", new Box(size, size))
    {
        item,
        new SceneObject("Picture", Box.Fill(new(4, 0, 4, 8))) { item.picture },
        new SceneObject("Amount", new Box { AnchorMin = Vector2.Zero, AnchorMax = new(1, 0), Size = new(12, size * 0.4f), AnchoredPosition = new(0, size * 0.14f) })
        {
            Caption(size * 0.3f),
            item.amount,
        },
    };

    /// <summary>What something pays or costs, as wide as it needs: a picture and the number beside it.</summary>
    public static SceneObject Amount(string currency, TextLocalization amount) => new(currency, new Box(null, 60))
    {
        new Row { Spacing = 6, Align = Anchor.Center },
        Icon(currency, 52),
        new SceneObject("Amount", new Box(null, 44)) { Caption(28), amount },
    };

    /// <summary>A button that says what it costs. It is as wide as its texts, if no width is given.</summary>
    /// <param name="color">As for <see cref="Button(string, TextLocalization, Engine.Button, float)"/>.</param>
    /// <param name="text">What it does; without a word it shows the price alone.</param>
    /// <param name="price">A number.</param>
    /// <param name="button">What is clicked.</param>
    /// <param name="width">Wide enough for both languages.</param>
    /// <param name="currency">A picture.</param>
    public static SceneObject PriceButton(string color, TextLocalization? text, TextLocalization price, Button button, float? width = null,
        string currency = "gem")
    {
        var priced = new SceneObject("Button", new Box(width, 76))
        {
            Picture("button-" + color),
            button,
            new Row { Padding = new(20, 4, 20, 14), Spacing = 8, Align = Anchor.Center },
        };
        if (text != null)
            priced.Add(new SceneObject("Text", new Box(null, 44)) { Caption(27), text });
        priced.Add(Icon(currency, 40));
        priced.Add(new SceneObject("Price", new Box(null, 44)) { Caption(27), price });
        return priced;
    }

    /// <summary>A number in the upper corner of what it is added to; at 0 it hides.</summary>
    public static SceneObject Badge(Badge badge) =>
        new("Badge", new Box(38, 38) { Floats = true, AnchorMin = Vector2.One, AnchorMax = Vector2.One, AnchoredPosition = new(-8, -8) }, active: false)
        {
            badge,
            Picture("badge"),
            new SceneObject("Number", Box.Fill(new(3, 2, 3, 5))) { Caption(21), badge.text },
        };
}
