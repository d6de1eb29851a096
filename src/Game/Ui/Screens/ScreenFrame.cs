namespace Pellorin.Ui;

/// <summary>
/// Builds the frames of screens: a page, which covers most of the window, or a sheet, which covers only its lower part and leaves the city
/// visible.
/// </summary>
public static class ScreenFrame
{
    /// <summary>
    /// The height of the colored band at the top of a page, which holds the title and the close button, in design units.
    /// </summary>
    /// <remarks>On some pages, the band also holds counters.</remarks>
    const float BandHeight = 80;

    /// <summary>The free space above a wide page, into which the ribbon with the title extends, in design units.</summary>
    const float TopMargin = 30;

    /// <summary>The free space at the left and right end of a sheet, in design units.</summary>
    /// <remarks>The space is wide enough for an arrow button.</remarks>
    const float SheetSideMargin = 120;

    const float PartSpacing = 18;
    const float PageWidth = 1180;
    const float StageHeight = 1180;

    /// <summary>A height in design units that exceeds every window, so that a box of this height takes all available space.</summary>
    internal const float LargerThanAnyWindow = 5000;

    /// <summary>The width in design units below which the parts of a screen are stacked instead of placed side by side.</summary>
    internal const float NarrowWidth = 1000;

    /// <summary>The color of a disabled button in an upper corner of a page.</summary>
    /// <remarks>It is opaque. Otherwise, the page's edge and the counters behind the button would show through.</remarks>
    internal static readonly Color DisabledCornerColor = new(0.7f, 0.7f, 0.7f);

    /// <summary>Builds a page, which is a screen that covers most of the window.</summary>
    /// <remarks>
    /// The page is as high as its parts, up to the height of the window. The parts are placed from top to bottom. A part with
    /// <see cref="Box.Fill"/> takes the remaining space.
    /// </remarks>
    public static SceneObject Page(BaseScreen screen, TextLocalization title, params SceneObject[] parts) =>
        Page(screen, title, null, parts);

    /// <summary>Builds a page that shows a character or building beside the other content.</summary>
    /// <remarks>
    /// In a narrow window, the character or building is above the other content. The page is as high as the window allows, but not higher
    /// than <see cref="StageHeight"/>.
    /// </remarks>
    /// <param name="parts">The parts from top to bottom. The last part is a row with the character and the other content.</param>
    public static SceneObject Stage(BaseScreen screen, TextLocalization title, params SceneObject[] parts) =>
        Page(screen, title, StageHeight, parts);

    static SceneObject Page(BaseScreen screen, TextLocalization title, float? height, SceneObject[] parts)
    {
        screen.overlayMode = BaseScreen.OverlayMode.solid;
        var page = new SceneObject("Page", new Box(PageWidth, height)
        {
            Clearance = new(24, (TopMargin + 14) / 2), AnchoredPosition = new(0, (14 - TopMargin) / 2),
        })
        {
            Kit.Picture("page"),
            new Column { Padding = new(36, BandHeight + 22, 36, 32) },
            new SceneObject("Content", Box.Fill()) { new Column { Spacing = PartSpacing, Align = Anchor.Top }, new MinimumHeight(260) },
            Ribbon(title, 540),
            CloseButton(screen),
        };
        Fill(page.Find("Content")!, parts);
        page.Find("Ribbon")!.Add(new RibbonPlace(page.Box));
        return Frame(screen, page);
    }

    static SceneObject Frame(BaseScreen screen, SceneObject view) => new(screen.GetType().Name, Box.Fill()) { screen, view };

    /// <summary>Builds a sheet, a screen that covers the lower part of the window and leaves the city above it visible.</summary>
    /// <remarks>
    /// The sheet covers the buttons in the lower corners. Its parts stand side by side, or are stacked in a narrow window. A part with
    /// <see cref="Box.Fill"/> takes the remaining space. The camera moves the building to the middle of the window, so a sheet should cover
    /// at most the lower third: 240 design units, or 430 in an upright window.
    /// </remarks>
    public static SceneObject Sheet(MapElementScreen screen, params SceneObject[] parts)
    {
        screen.overlayMode = BaseScreen.OverlayMode.gradient;
        var header = screen.header = new();
        var sheet = new SceneObject("Sheet", Box.Bottom())
        {
            Kit.Picture("sheet"),
            new Row
            {
                Padding = new(SheetSideMargin, 62, SheetSideMargin, 22), Spacing = 28, Align = Anchor.Center,
                StacksBelowWidth = NarrowWidth,
            },
        };
        Fill(sheet, parts);
        var ribbon = Ribbon(header.titleText, 460);
        ribbon.Add(header);
        ribbon.Add(new SheetRibbonPlace(sheet.Box));
        ribbon.Add(new SceneObject("Info", Box.At(34, 6, 56, 56, Anchor.Right))
        {
            Kit.Picture("info"), header.infoButton, Kit.TouchMargin(6),
        });
        sheet.Add(ribbon);
        var cross = CloseButton(screen);
        cross.Box.AnchoredPosition = new(-56, -18);
        sheet.Add(cross);
        if (screen is LinkedMapElementScreen linked)
        {
            sheet.Add(Arrow("Previous", linked.previousButton = new() { AllowsQuickClicks = true }, Anchor.Left));
            sheet.Add(Arrow("Next", linked.nextButton = new() { AllowsQuickClicks = true }, Anchor.Right));
        }
        return Frame(screen, sheet);
    }

    static SceneObject CloseButton(BaseScreen screen)
    {
        var cross = PopupFrame.CloseButton(new(screen.Close) { DisabledColor = DisabledCornerColor });
        cross.Add(new CloseButtonTrainingListener());
        cross.Add(Kit.TouchMargin(4));
        return cross;
    }

    /// <summary>Builds the button with which the player upgrades a building to the next level.</summary>
    public static SceneObject UpgradeButton(Button button)
    {
        var view = Kit.Button("green", new("upgrade_button"), button, 230);
        // The width, in design units, of the area that the arrow icon takes away from the text of the button.
        const float Arrow = 24;
        var text = view.Find("Text")!.Box;
        (text.Size, text.AnchoredPosition) = (text.Size - new Vector2(Arrow, 0), text.AnchoredPosition + new Vector2(Arrow / 2, 0));
        view.Add(new SceneObject("Arrow", Box.At(-8, 6, 52, 52, Anchor.TopLeft)) { Kit.Picture("upgrade") });
        return view;
    }

    /// <summary>Builds a list of tabs with the content of the selected tab beside it.</summary>
    /// <remarks>
    /// In a narrow page, the content is below the tabs. The page always takes the full height of the window, so that the tabs stay in place
    /// when another tab is selected.
    /// </remarks>
    /// <param name="tabs"><see cref="Tab"/> builds its rows.</param>
    /// <param name="parts">The content of the tabs, from top to bottom.</param>
    public static SceneObject Tabbed(ListUI tabs, params SceneObject[] parts)
    {
        var content = new SceneObject("Content", Box.Fill())
        {
            new Column { Spacing = PartSpacing, Align = Anchor.Top }, new MinimumHeight(LargerThanAnyWindow),
        };
        return new("Tabbed", Box.Fill())
        {
            new Row { Spacing = 26, StacksBelowWidth = NarrowWidth },
            new SceneObject("Tabs", Box.Left(232))
            {
                Kit.Picture("rail"),
                new Column { Padding = 10 },
                new SceneObject("Scroll", Box.Fill())
                {
                    new ScrollView(),
                    new SceneObject("List", Box.Top())
                    {
                        new Grid(158, 72) { FillsLines = true, Spacing = new(6), Align = Anchor.Top }, tabs,
                    },
                },
            },
            Fill(content, parts),
        };
    }

    /// <summary>Builds a tab with an icon and a title.</summary>
    /// <remarks>The background of the tab is visible only while the tab is selected.</remarks>
    public static SceneObject Tab(BaseTabButtonItemRenderer tab) => new("Tab", Box.Fill())
    {
        tab,
        Kit.Picture("tab"),
        new Row { Padding = new(16, 6, 14, 10), Spacing = 10 },
        new SceneObject("Icon", Box.Left(46)) { tab.icon },
        new SceneObject("Title", Box.Fill())
        {
            new Label { FontSize = 24, SmallestSize = 13, IsBold = true, Wraps = true, Color = Kit.Ink, Anchor = Anchor.Left }, tab.title,
        },
    };

    static SceneObject Fill(SceneObject view, SceneObject[] parts)
    {
        foreach (var part in parts)
            view.Add(part);
        return view;
    }

    /// <summary>Builds the ribbon that displays the title of a page or sheet.</summary>
    /// <remarks>The ribbon overlaps the middle of the upper edge.</remarks>
    static SceneObject Ribbon(TextLocalization title, float width) =>
        new("Ribbon", new Box(width, 84)
        {
            IgnoresLayout = true, AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1), AnchoredPosition = new(0, -24),
        })
        {
            Kit.Picture("ribbon"),
            new SceneObject("Title", Box.Fill(new(70, 6, 70, 18))) { Kit.Caption(32), title },
        };

    /// <summary>Builds an arrow that points in the reading direction of the player's language, or in the opposite direction.</summary>
    internal static SceneObject Pointer(bool pointsToStart, string name = "next")
    {
        var picture = new SceneObject("Picture", Box.Fill()) { Kit.Picture(name) };
        picture.Transform.LocalScale = new(pointsToStart != (Localization.instance?.isRTL == true) ? -1 : 1, 1, 1);
        return picture;
    }

    /// <summary>Builds a round button with an arrow for the left or right end of a sheet.</summary>
    /// <remarks>The arrow points outwards, also in right-to-left languages.</remarks>
    static SceneObject Arrow(string name, Button button, Anchor side) => new(name, new Box(72, 72)
    {
        IgnoresLayout = true, AnchorMin = side.Point(), AnchorMax = side.Point(),
        AnchoredPosition = new(side == Anchor.Left ? 56 : -56, -18),
    })
    {
        button, Pointer(pointsToStart: side == Anchor.Left),
    };

    /// <summary>Moves the title of a narrow sheet up a little, to leave space above the text below it.</summary>
    sealed class SheetRibbonPlace(Box sheet) : Widget, ILateFrameHook
    {
        public void OnLateFrame() => Box.AnchoredPosition = new(0, sheet.Width - 2 * SheetSideMargin < NarrowWidth ? -14 : -24);
    }

    /// <summary>
    /// Moves the title of a narrow page above the page's money and gem counters, because the title does not fit between them.
    /// </summary>
    sealed class RibbonPlace(Box page) : Widget, ILateFrameHook
    {
        public void OnLateFrame()
        {
            var (rise, above) = page.Width < NarrowWidth ? (28, 74) : (-24, TopMargin);
            Box.AnchoredPosition = new(0, rise);
            page.Clearance = new(24, (above + 14) / 2);
            page.AnchoredPosition = new(0, (14 - above) / 2);
        }
    }
}
