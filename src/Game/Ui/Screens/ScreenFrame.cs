namespace Pellorin.Ui;

/// <summary>
/// The two shapes of screens: a page that covers most of the window, and a sheet along its lower edge, under a city that
/// stays in view.
/// </summary>
public static class ScreenFrame
{
    /// <summary>The coloured band above the paper, with the title, the cross and room for counters.</summary>
    const float Band = 80;

    /// <summary>Above a page, so that its ribbon has room.</summary>
    const float TopMargin = 30;

    /// <summary>Room for an arrow at either end of a sheet.</summary>
    const float SheetSide = 120;

    const float PartSpacing = 18;
    const float PageWidth = 1180;
    const float StageHeight = 1180;

    /// <summary>No window has so much room.</summary>
    internal const float AnyWindow = 5000;

    /// <summary>A page that is less wide stands in a window that is higher than wide.</summary>
    internal const float Narrow = 1000;

    /// <summary>
    /// As high as its parts, as far as the window allows. From top to bottom; a part with <see cref="Box.Fill"/> takes the room
    /// that is left.
    /// </summary>
    public static SceneObject Page(BaseScreen screen, TextLocalization title, params SceneObject[] parts) =>
        Page(screen, title, null, parts);

    /// <summary>A page with somebody on a stage beside the rest, or above it in a narrow page: it is as high as the window allows.</summary>
    /// <param name="screen">The component that drives it.</param>
    /// <param name="title">On its ribbon.</param>
    /// <param name="parts">The last one is a row of the stage and the rest.</param>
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
            new Column { Padding = new(36, Band + 22, 36, 32) },
            new SceneObject("Content", Box.Fill()) { new Column { Spacing = PartSpacing, Align = Anchor.Top }, new LeastHeight(260) },
            Ribbon(title, 540),
            Cross(screen),
        };
        Fill(page.Find("Content")!, parts);
        page.Find("Ribbon")!.Add(new RibbonPlace(page.Box));
        return Frame(screen, page);
    }

    static SceneObject Frame(BaseScreen screen, SceneObject view) => new(screen.GetType().Name, Box.Fill()) { screen, view };

    /// <summary>
    /// It covers the buttons in the lower corners. Its parts stand side by side, in an upright window one below the other; one
    /// with <see cref="Box.Fill"/> takes the room that is left. The camera brings the building to the middle of the window, so a
    /// sheet should be no higher than a third of it: 240, and 430 in an upright one.
    /// </summary>
    public static SceneObject Sheet(MapElementScreen screen, params SceneObject[] parts)
    {
        screen.overlayMode = BaseScreen.OverlayMode.gradient;
        var header = screen.header = new();
        var sheet = new SceneObject("Sheet", Box.Bottom())
        {
            Kit.Picture("sheet"),
            new Row { Padding = new(SheetSide, 62, SheetSide, 22), Spacing = 28, Align = Anchor.Center, Narrow = Narrow },
        };
        Fill(sheet, parts);
        var ribbon = Ribbon(header.titleText, 460);
        ribbon.Add(header);
        ribbon.Add(new SheetRibbonPlace(sheet.Box));
        ribbon.Add(new SceneObject("Info", Box.At(34, 6, 56, 56, Anchor.Right)) { Kit.Picture("info"), header.infoButton, Kit.Reach(6) });
        sheet.Add(ribbon);
        var cross = Cross(screen);
        cross.Box.AnchoredPosition = new(-56, -18);
        sheet.Add(cross);
        if (screen is LinkedMapElementScreen linked)
        {
            sheet.Add(Arrow("Previous", linked.previousButton = new() { IsForQuickSteps = true }, Anchor.Left));
            sheet.Add(Arrow("Next", linked.nextButton = new() { IsForQuickSteps = true }, Anchor.Right));
        }
        return Frame(screen, sheet);
    }

    static SceneObject Cross(BaseScreen screen)
    {
        var cross = PopupFrame.Cross(new(screen.Close));
        cross.Add(new CloseButtonTrainingListener());
        cross.Add(Kit.Reach(4));
        return cross;
    }

    /// <summary>The button at the end of a sheet that asks for the next level.</summary>
    public static SceneObject UpgradeButton(Button button)
    {
        var view = Kit.Button("green", new("upgrade_button"), button, 230);
        const float Arrow = 24; // covers so much of the text's room
        var text = view.Find("Text")!.Box;
        (text.Size, text.AnchoredPosition) = (text.Size - new Vector2(Arrow, 0), text.AnchoredPosition + new Vector2(Arrow / 2, 0));
        view.Add(new SceneObject("Arrow", Box.At(-8, 6, 52, 52, Anchor.TopLeft)) { Kit.Picture("upgrade") });
        return view;
    }

    /// <summary>
    /// Tabs beside what the chosen one shows, or above it in a narrow page, as a part of a page that fills it. The page is always
    /// as high as the window allows: tabs must not run away under the finger.
    /// </summary>
    /// <param name="tabs">Its rows are <see cref="Tab"/>s.</param>
    /// <param name="parts">One below the other.</param>
    public static SceneObject Tabbed(ListUI tabs, params SceneObject[] parts)
    {
        var content = new SceneObject("Content", Box.Fill()) { new Column { Spacing = PartSpacing, Align = Anchor.Top }, new LeastHeight(AnyWindow) };
        return new("Tabbed", Box.Fill())
        {
            new Row { Spacing = 26, Narrow = Narrow },
            new SceneObject("Tabs", Box.Left(232))
            {
                Kit.Picture("rail"),
                new Column { Padding = 10 },
                new SceneObject("Scroll", Box.Fill())
                {
                    new ScrollView(),
                    new SceneObject("List", Box.Top()) { new Grid(158, 72) { FillsLines = true, Spacing = new(6), Align = Anchor.Top }, tabs },
                },
            },
            Fill(content, parts),
        };
    }

    /// <summary>Its picture lies behind the chosen tab.</summary>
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

    /// <summary>Hangs over the upper edge, in the middle.</summary>
    static SceneObject Ribbon(TextLocalization title, float width) =>
        new("Ribbon", new Box(width, 84)
        {
            Floats = true, AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1), AnchoredPosition = new(0, -24),
        })
        {
            Kit.Picture("ribbon"),
            new SceneObject("Title", Box.Fill(new(70, 6, 70, 18))) { Kit.Caption(32), title },
        };

    /// <summary>A picture that points to where lines end, or back to where they begin.</summary>
    internal static SceneObject Pointer(bool pointsToStart, string name = "next")
    {
        var picture = new SceneObject("Picture", Box.Fill()) { Kit.Picture(name) };
        picture.Transform.LocalScale = new(pointsToStart != (Localization.instance?.isRTL == true) ? -1 : 1, 1, 1);
        return picture;
    }

    /// <summary>A round button at the end of a sheet. It points outwards, in both directions of reading.</summary>
    static SceneObject Arrow(string name, Button button, Anchor side) => new(name, new Box(72, 72)
    {
        Floats = true, AnchorMin = side.Point(), AnchorMax = side.Point(), AnchoredPosition = new(side == Anchor.Left ? 56 : -56, -18),
    })
    {
        button, Pointer(pointsToStart: side == Anchor.Left),
    };

    /// <summary>In a narrow sheet it leaves some air above the text that begins below it.</summary>
    sealed class SheetRibbonPlace(Box sheet) : Widget, ILateFrameHook
    {
        public void OnLateFrame() => Box.AnchoredPosition = new(0, sheet.Width - 2 * SheetSide < Narrow ? -14 : -24);
    }

    /// <summary>In a narrow page there is no room for the title between the counters: it stands above them.</summary>
    sealed class RibbonPlace(Box page) : Widget, ILateFrameHook
    {
        public void OnLateFrame()
        {
            var (rise, above) = page.Width < Narrow ? (28, 74) : (-24, TopMargin);
            Box.AnchoredPosition = new(0, rise);
            page.Clearance = new(24, (above + 14) / 2);
            page.AnchoredPosition = new(0, (14 - above) / 2);
        }
    }
}
