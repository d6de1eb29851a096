namespace Pellorin.Ui;

/// <summary>
/// What all popups look like: the scene dimmed, a sheet of paper as high as its parts, and a ribbon with the title. Where the
/// window is too low for that, pictures give way first, then long texts scroll, and lists last: they hold prices, gifts and answers.
/// </summary>
public static class PopupFrame
{
    const float Ribbon = 84;

    /// <summary>Between the sheet and the window's edges; above it the ribbon needs some.</summary>
    static readonly Vector2 clearance = new(24, 52);

    /// <summary>As high as a text always stays: two lines and the upper half of the next, which tells that there is more.</summary>
    const float LeastText = 104;

    /// <summary>Around the parts. The ribbon hangs into the paper.</summary>
    static readonly Edges margins = new(56, 48, 56, 50), marginsBelowRibbon = margins with { Top = 68 };

    /// <param name="popup">The component that drives it.</param>
    /// <param name="title">A popup without a title has no ribbon.</param>
    /// <param name="parts">From top to bottom.</param>
    public static SceneObject Build(BasePopup popup, TextLocalization? title, params SceneObject[] parts)
    {
        popup.overlay = new() { PressedScale = 1, DisabledColor = Color.White };
        var column = new Column { Padding = margins, Spacing = 32, Align = Anchor.Top };
        popup.content = new("Content", new Box(740) { Clearance = clearance }) { Kit.Picture("panel"), column };
        if (title != null)
            popup.content.Add(Banner(title, column));
        var rooms = popup.content.Add(new PartRooms());
        foreach (var part in parts)
        {
            if (part.Get<Picture>() is { PreservesAspect: true } || part.Get<SkeletonGraphic>() != null)
                part.Box.GivesWayTo = part.Box.Size.Y / 2;
            popup.content.Add(part.Get<Label>() != null || part.Get<ListUI>() != null ? rooms.For(part) : part);
        }
        return new(popup.GetType().Name, Box.Fill())
        {
            popup,
            new SceneObject("Overlay", Box.Fill()) { new PopupBlure(), popup.overlay },
            popup.content,
        };
    }

    /// <summary>Gives a part as much room as there is. Texts and lists that stand directly on the sheet have it already.</summary>
    public static SceneObject Scrolling(SceneObject part)
    {
        // the bar stands in the sheet's margin
        const float Margin = 28;
        // the dots of a last line's Arabic letters hang below it
        const float Dots = 6;
        return new("Scrolling", new Box
        {
            AnchorMin = new(0, 1), AnchorMax = Vector2.One, Size = new(2 * Margin, 0), FitHeight = true, GivesWayTo = part.Get<Label>() != null ? LeastText : null,
        })
        {
            new PopupScroll(),
            new Column { Padding = new(Margin, 0, Margin, Dots), Align = Anchor.Top },
            part,
            Kit.Scrollbar(),
        };
    }

    /// <summary>Buttons side by side.</summary>
    public static SceneObject Buttons(params SceneObject[] buttons)
    {
        var row = new SceneObject("Buttons", Box.Top()) { new Row { Spacing = 24, Align = Anchor.Center } };
        foreach (var button in buttons)
            row.Add(button);
        return row;
    }

    /// <summary>The round button in the corner that closes the popup.</summary>
    public static SceneObject Cross(Button button) =>
        new("Close", new Box(64, 64) { Floats = true, AnchorMin = Vector2.One, AnchorMax = Vector2.One, AnchoredPosition = new(-18, -22) })
        {
            Kit.Picture("close"),
            button,
        };

    static SceneObject Banner(TextLocalization title, Column column)
    {
        var text = Kit.Caption(32);
        return new("Ribbon", new Box(540, Ribbon) { Floats = true, AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1) })
        {
            new TitleRibbon(text, column) { Sprite = Kit.Sprite("ribbon") },
            new SceneObject("Title", Box.Fill(new(70, 6, 70, 18))) { text, title },
        };
    }

    /// <summary>Each opening shows the beginning. What fits does not move.</summary>
    sealed class PopupScroll : ScrollView
    {
        public PopupScroll() => IsElastic = false;

        protected override void OnActivated() => MoveToStart();
    }

    /// <summary>A text or list that is hidden leaves no gap, and an error that says nothing none either.</summary>
    sealed class PartRooms : Widget, ILateFrameHook
    {
        readonly List<(SceneObject Room, SceneObject Part)> rooms = [];

        public SceneObject For(SceneObject part)
        {
            rooms.Add((Scrolling(part), part));
            return rooms[^1].Room;
        }

        public void OnLateFrame()
        {
            foreach (var (room, part) in rooms)
                room.Active = part.Active && part.Get<Label>()?.Text != "";
        }
    }

    /// <summary>Shows, and makes room for itself, only behind a text: some popups have a title now and then.</summary>
    sealed class TitleRibbon(Label text, Column column) : Picture, ILateFrameHook
    {
        public void OnLateFrame() => column.Padding = text.Text == "" ? margins : marginsBelowRibbon;

        protected override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
        {
            if (text.Text != "")
                base.Draw(painter, placement, color);
        }
    }
}
