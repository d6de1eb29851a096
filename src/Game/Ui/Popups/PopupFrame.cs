namespace Pellorin.Ui;

/// <summary>
/// Builds the frame that almost all popups share: a dimmed scene, a paper panel as high as its parts, and a ribbon with the title.
/// </summary>
/// <remarks>
/// In a window that is too low, images shrink first. Then long texts scroll, and lists only last, because they contain prices, gifts and
/// answers.
/// </remarks>
public static class PopupFrame
{
    const float Ribbon = 84;

    /// <summary>The minimum distance between a popup and the edges of the window, in design units.</summary>
    /// <remarks>The ribbon with the title extends into the space above the popup.</remarks>
    static readonly Vector2 clearance = new(24, 52);

    /// <summary>The minimum height of a scrolling text in a popup, in design units.</summary>
    /// <remarks>Two and a half lines fit into this height: the half line shows the player that the text continues.</remarks>
    const float MinimumTextHeight = 104;

    /// <summary>The space between the edges of a popup without a ribbon and the popup's parts, in design units.</summary>
    static readonly Edges margins = new(56, 48, 56, 50);

    /// <summary>The space between the edges of a popup with a ribbon and the popup's parts, in design units.</summary>
    /// <remarks>The space at the top is larger than without a ribbon, because the ribbon overlaps the panel.</remarks>
    static readonly Edges marginsBelowRibbon = margins with { Top = 68 };

    /// <summary>Builds a popup with the given title and parts.</summary>
    /// <param name="title">The title on the ribbon, or null for a popup without a ribbon.</param>
    /// <param name="parts">The parts from top to bottom.</param>
    public static SceneObject Build(BasePopup popup, TextLocalization? title, params SceneObject[] parts)
    {
        popup.overlay = new() { PressedScale = 1, DisabledColor = Color.White };
        var column = new Column { Padding = margins, Spacing = 32, Align = Anchor.Top };
        popup.content = new("Content", new Box(740) { Clearance = clearance }) { Kit.Picture("panel"), column };
        if (title != null)
            popup.content.Add(Banner(title, column));
        var rooms = popup.content.Add(new ScrollingParts());
        foreach (var part in parts)
        {
            if (part.Get<Picture>() is { PreservesAspect: true } || part.Get<SkeletonGraphic>() != null)
                part.Box.MinLength = part.Box.Size.Y / 2;
            popup.content.Add(part.Get<Label>() != null || part.Get<ListUI>() != null ? rooms.For(part) : part);
        }
        return new(popup.GetType().Name, Box.Fill())
        {
            popup,
            new SceneObject("Overlay", Box.Fill()) { new PopupBlure(), popup.overlay },
            popup.content,
        };
    }

    /// <summary>Makes a part of a popup scrollable, for windows that are too low for the whole part.</summary>
    /// <remarks>Texts and lists that are added directly to a popup are already scrollable.</remarks>
    public static SceneObject Scrolling(SceneObject part)
    {
        // The scrollbar stands in the margin beside the other parts, so the scrolling area extends into it.
        const float Margin = 28;
        // The dots of Arabic letters extend below the last line of a text, and would otherwise be cut off.
        const float Dots = 6;
        return new("Scrolling", new Box
        {
            AnchorMin = new(0, 1), AnchorMax = Vector2.One, Size = new(2 * Margin, 0), FitHeight = true,
            MinLength = part.Get<Label>() != null ? MinimumTextHeight : null,
        })
        {
            new PopupScroll(),
            new Column { Padding = new(Margin, 0, Margin, Dots), Align = Anchor.Top },
            part,
            Kit.Scrollbar(gap: -10),
        };
    }

    /// <summary>Places the given buttons of a popup side by side in a row.</summary>
    public static SceneObject Buttons(params SceneObject[] buttons)
    {
        var row = new SceneObject("Buttons", Box.Top()) { new Row { Spacing = 24, Align = Anchor.Center } };
        foreach (var button in buttons)
            row.Add(button);
        return row;
    }

    /// <summary>Builds the round close button in the upper corner of a popup.</summary>
    public static SceneObject CloseButton(Button button) =>
        new("Close", new Box(64, 64)
        {
            IgnoresLayout = true, AnchorMin = Vector2.One, AnchorMax = Vector2.One, AnchoredPosition = new(-18, -22),
        })
        {
            Kit.Picture("close"),
            button,
        };

    static SceneObject Banner(TextLocalization title, Column column)
    {
        var text = Kit.Caption(32);
        return new("Ribbon", new Box(540, Ribbon) { IgnoresLayout = true, AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1) })
        {
            new TitleRibbon(text, column) { Sprite = Kit.Sprite("ribbon") },
            new SceneObject("Title", Box.Fill(new(70, 6, 70, 18))) { text, title },
        };
    }

    /// <summary>The scroll view in a popup, which displays the start of its content whenever the popup opens.</summary>
    /// <remarks>The content stops at its ends without a bounce.</remarks>
    sealed class PopupScroll : ScrollView
    {
        public PopupScroll() => IsElastic = false;

        protected override void OnActivated() => MoveToStart();
    }

    /// <summary>Hides the scroll views of hidden texts and lists, and of empty texts, which would leave gaps in a popup.</summary>
    sealed class ScrollingParts : Widget, ILateFrameHook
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

    /// <summary>The ribbon behind a popup's title, which is hidden while the title has no text.</summary>
    /// <remarks>A hidden ribbon takes up no space.</remarks>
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
