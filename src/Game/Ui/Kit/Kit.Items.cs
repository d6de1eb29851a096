namespace Pellorin.Ui;

// This part of the class builds items, prices and badges.
partial class Kit
{
    /// <summary>Builds the icon of an item with its amount.</summary>
    public static SceneObject Item(ItemAmount item, float size = 76) => new("Item", new Box(size, size))
    {
        item,
        new SceneObject("Picture", Box.Fill(new(4, 0, 4, 8))) { item.picture },
        new SceneObject("Amount", new Box
        {
            AnchorMin = Vector2.Zero, AnchorMax = new(1, 0), Size = new(12, size * 0.4f), AnchoredPosition = new(0, size * 0.14f),
        })
        {
            Caption(size * 0.3f),
            item.amount,
        },
    };

    /// <summary>Builds the icon of a currency, such as gems, with an amount beside it, for a reward or a price.</summary>
    /// <remarks>The object is as wide as its content.</remarks>
    public static SceneObject Amount(string currency, TextLocalization amount) => new(currency, new Box(null, 60))
    {
        new Row { Spacing = 6, Align = Anchor.Center },
        Icon(currency, 52),
        new SceneObject("Amount", new Box(null, 44)) { Caption(28), amount },
    };

    /// <summary>Builds a button that displays the price of its action.</summary>
    /// <param name="color">The color: "green" for yes, "red" for no, "orange" to stand out, "blue" for everything else.</param>
    /// <param name="text">What the button does, or null to display only the price.</param>
    /// <param name="width">
    /// The width in design units, which must be large enough for the texts in every language. Null fits the button to its texts.
    /// </param>
    /// <param name="currency">The name of the icon beside the price.</param>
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

    /// <summary>Builds a badge with a number for the upper corner of a button or tab.</summary>
    /// <remarks>The badge is hidden while the number is 0.</remarks>
    public static SceneObject Badge(Badge badge) =>
        new("Badge", new Box(38, 38)
        {
            IgnoresLayout = true, AnchorMin = Vector2.One, AnchorMax = Vector2.One, AnchoredPosition = new(-8, -8),
        }, active: false)
        {
            badge,
            Picture("badge"),
            new SceneObject("Number", Box.Fill(new(3, 2, 3, 5))) { Caption(21), badge.text },
        };
}
