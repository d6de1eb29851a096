namespace Pellorin.Ui;

// This part of the class builds lists, and the rows and cells in them.
partial class Kit
{
    /// <summary>Builds a list row: a white card with the given parts side by side.</summary>
    /// <remarks>A part built by <see cref="Texts"/> takes the remaining width.</remarks>
    /// <param name="parts">The parts in reading order.</param>
    public static SceneObject RowCard(Component row, params SceneObject[] parts) =>
        Card(row, new Row { Padding = new(18, 8, 18, 14), Spacing = 16, Align = Anchor.Left }, parts);

    /// <summary>Builds a cell of a grid: a white card with the given parts from top to bottom.</summary>
    public static SceneObject GridCard(BaseItemRenderer row, params SceneObject[] parts) =>
        Card(row, new Column { Padding = new(14, 14, 14, 20), Spacing = 8, Align = Anchor.Center }, parts);

    /// <summary>Builds a list row that is a single large button.</summary>
    /// <param name="color">The color: "green" for yes, "red" for no, "orange" to stand out, "blue" for everything else.</param>
    public static SceneObject ButtonRow(BaseItemRenderer row, string color, TextLocalization text) => new(row.GetType().Name, Box.Fill())
    {
        row,
        Picture("button-" + color),
        new Button(), // The row itself handles the click. This button only shrinks while it is pressed.
        new SceneObject("Text", Box.Fill(new(18, 4, 18, 14))) { Caption(27), text },
    };

    /// <summary>Builds the texts of a list row: a title with an optional smaller text below it.</summary>
    /// <remarks>The texts take the remaining width of the row.</remarks>
    public static SceneObject Texts(TextLocalization title, TextLocalization? second = null)
    {
        var texts = new SceneObject("Texts", Box.Fill()) { new Column { Align = Anchor.Left }, Line(title, 25, 34) };
        if (second != null)
            texts.Add(Line(second, 18, 40, 0.75f));
        return texts;
    }

    /// <summary>Builds a line of dark text for a light background.</summary>
    /// <remarks>
    /// By default, the line starts at the side where reading starts. A text that is too long wraps, and shrinks to fit into the height.
    /// </remarks>
    public static SceneObject Line(TextLocalization text, float fontSize, float height, float alpha = 1, Anchor anchor = Anchor.Left) =>
        new("Line", Box.Top(height))
    {
        new Label
        {
            FontSize = fontSize, SmallestSize = fontSize * 0.55f, IsBold = alpha == 1, Wraps = true, Anchor = anchor,
            Color = Ink.WithAlpha(alpha),
        },
        text,
    };

    /// <summary>Builds a clock icon with a text beside it that displays a duration.</summary>
    public static SceneObject Duration(TextLocalization time, Anchor align) => new("Time", Box.Top(34))
    {
        new Row { Spacing = 8, Align = align },
        Icon("clock", 30),
        new SceneObject("Text", new Box(null, 30)) { new Label { FontSize = 21, IsBold = true, Color = Ink }, time },
    };

    /// <summary>Displays a duration beside a clock icon, or hides the text and the icon if the duration is 0.</summary>
    /// <param name="time">The text. Its parent object must contain only the text and the icon.</param>
    public static void ShowDuration(TextLocalization time, int seconds)
    {
        time.SceneObject.Parent!.Active = seconds > 0;
        time.SetText(false, Toolbox.ConvertToTimeFormat(seconds));
    }

    /// <summary>
    /// Builds a vertically scrolling list that fills the available space, with an optional message that is displayed while the list is
    /// empty.
    /// </summary>
    /// <param name="cells">The size and order of the rows. Rows with a width of 0 share the available width among the columns.</param>
    public static SceneObject List(ListUI list, Grid cells, TextLocalization? empty = null)
    {
        cells.Align = Anchor.Top;
        var view = new SceneObject("List", Box.Fill())
        {
            new ScrollView(),
            new SceneObject("Rows", Box.Top()) { cells, list },
            Scrollbar(),
        };
        if (empty != null)
            view.Add(new SceneObject("Nothing", Box.Fill())
            {
                new ConditionalContent(() => list.data is not { Count: > 0 }), Nothing(empty),
            });
        return view;
    }

    /// <summary>Builds a vertically scrolling list for many items, such as a chat, which creates only the rows in view.</summary>
    public static SceneObject List(RecyclerVerticalScroll list, Grid cells)
    {
        cells.Align = Anchor.Top;
        return new("List", Box.Fill()) { list, new SceneObject("Rows", Box.Top()) { cells }, Scrollbar() };
    }

    /// <summary>Builds the waiting icon that covers a list while its items are being loaded.</summary>
    /// <remarks>The icon is hidden at first.</remarks>
    public static SceneObject Waiting() =>
        new("Waiting", Box.Fill(), active: false) { new SceneObject("Icon", new Box(90, 90)) { Picture("waiting") } };

    /// <summary>Builds the badge with a player's level, which is displayed in front of the player's name.</summary>
    public static SceneObject Level(TextLocalization level) => new("Level", new Box(58, 58))
    {
        Picture("level"), new SceneObject("Number", Box.Fill(new(8, 8, 8, 8))) { Caption(22), level },
    };

    /// <summary>Builds the message that an empty list displays instead of rows, with an image above the text.</summary>
    public static SceneObject Nothing(TextLocalization text) =>
        new("Nothing", new Box { AnchorMin = new(0, 0.5f), AnchorMax = new(1, 0.5f) })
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
