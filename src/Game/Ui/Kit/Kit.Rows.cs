namespace Pellorin.Ui;

/// <summary>Lists and what stands in them.</summary>
partial class Kit
{
    /// <summary>A row of a list: its parts side by side on a white card. <see cref="Texts"/> take the room that is left.</summary>
    /// <param name="row">The component that fills it.</param>
    /// <param name="parts">In reading order.</param>
    public static SceneObject RowCard(Component row, params SceneObject[] parts) =>
        Card(row, new Row { Padding = new(18, 8, 18, 14), Spacing = 16, Align = Anchor.Left }, parts);

    /// <summary>A cell of a grid: its parts from top to bottom on a white card.</summary>
    public static SceneObject GridCard(BaseItemRenderer row, params SceneObject[] parts) =>
        Card(row, new Column { Padding = new(14, 14, 14, 20), Spacing = 8, Align = Anchor.Center }, parts);

    /// <summary>A row that is a button as a whole.</summary>
    /// <param name="row">The component that fills it.</param>
    /// <param name="color">As for <see cref="Button(string, TextLocalization, Engine.Button, float)"/>.</param>
    /// <param name="text">What it says.</param>
    public static SceneObject ButtonRow(BaseItemRenderer row, string color, TextLocalization text) => new(row.GetType().Name, Box.Fill())
    {
        row,
        Picture("button-" + color),
        new Button(), // gives way under the finger
        new SceneObject("Text", Box.Fill(new(18, 4, 18, 14))) { Caption(27), text },
    };

    /// <summary>A title and what is said below it, as large as there is room for.</summary>
    public static SceneObject Texts(TextLocalization title, TextLocalization? second = null)
    {
        var texts = new SceneObject("Texts", Box.Fill()) { new Column { Align = Anchor.Left }, Line(title, 25, 34) };
        if (second != null)
            texts.Add(Line(second, 18, 40, 0.75f));
        return texts;
    }

    /// <summary>One line on paper, from the side where reading begins. Longer texts shrink, and then wrap.</summary>
    public static SceneObject Line(TextLocalization text, float fontSize, float height, float alpha = 1, Anchor anchor = Anchor.Left) => new("Line", Box.Top(height))
    {
        new Label
        {
            FontSize = fontSize, SmallestSize = fontSize * 0.55f, IsBold = alpha == 1, Wraps = true, Anchor = anchor,
            Color = Ink.WithAlpha(alpha),
        },
        text,
    };

    /// <summary>How long something takes, beside a clock.</summary>
    public static SceneObject Duration(TextLocalization time, Anchor align) => new("Time", Box.Top(34))
    {
        new Row { Spacing = 8, Align = align },
        Icon("clock", 30),
        new SceneObject("Text", new Box(null, 30)) { new Label { FontSize = 21, IsBold = true, Color = Ink }, time },
    };

    /// <summary>A list that scrolls up and down in the room that it gets.</summary>
    /// <param name="list">The component that fills it.</param>
    /// <param name="cells">Their size and order. Cells of width 0 share the room among the columns.</param>
    /// <param name="empty">What to say while there is nothing in it.</param>
    public static SceneObject List(ListUI list, Grid cells, TextLocalization? empty = null)
    {
        cells.Align = Anchor.Top;
        var view = new SceneObject("List", Box.Fill())
        {
            new ScrollView(),
            new SceneObject("Rows", Box.Top()) { cells, list },
        };
        if (empty != null)
            view.Add(new SceneObject("Nothing", Box.Fill()) { new EmptyNote(() => list.data is not { Count: > 0 }), Nothing(empty) });
        return view;
    }

    /// <summary>Likewise, for long lists.</summary>
    public static SceneObject List(RecyclerVerticalScroll list, Grid cells)
    {
        cells.Align = Anchor.Top;
        return new("List", Box.Fill()) { list, new SceneObject("Rows", Box.Top()) { cells } };
    }

    /// <summary>Lies over a list until its items have come.</summary>
    public static SceneObject Waiting() =>
        new("Waiting", Box.Fill(), active: false) { new SceneObject("Icon", new Box(90, 90)) { Picture("waiting") } };

    /// <summary>A player's level, before his name.</summary>
    public static SceneObject Level(TextLocalization level) => new("Level", new Box(58, 58))
    {
        Picture("level"), new SceneObject("Number", Box.Fill(new(8, 8, 8, 8))) { Caption(22), level },
    };

    /// <summary>A round picture that is a button.</summary>
    public static SceneObject Knob(string picture, Action click) => new(picture, new Box(60, 60)) { Picture(picture), new Button(click) };

    /// <summary>What an empty list says.</summary>
    public static SceneObject Nothing(TextLocalization text) => new("Nothing", new Box { AnchorMin = new(0, 0.5f), AnchorMax = new(1, 0.5f) })
    {
        new Column { Spacing = 14, Align = Anchor.Top },
        Icon("empty", 150, 120),
        Paragraph(text, 24),
    };

    static SceneObject Card(Component row, LineLayout order, SceneObject[] parts)
    {
        var card = new SceneObject(row.GetType().Name, Box.Fill()) { row, Picture("card"), order };
        foreach (var part in parts)
            card.Add(part);
        return card;
    }
}
