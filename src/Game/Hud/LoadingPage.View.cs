namespace Pellorin.Hud;

// Builds the page, on which a piece of the city floats through a starry sky.
public sealed partial class LoadingPage : ILateFrameHook
{
    const float TileLength = 64;
    const float LandScale = 0.82f;

    /// <summary>
    /// The drawings on the loading page's floating island, from back to front, with the positions of their middles in tiles.
    /// </summary>
    static readonly (string Name, float X, float Z)[] town =
    [
        ("platform", 4, 4), ("townHall", 2.2f, 5.8f), ("smallHouse", 6.3f, 6.3f), ("bigTree", 4.2f, 4.2f), ("mill", 1.8f, 1.7f),
        ("garden", 6.2f, 1.8f),
    ];

    /// <summary>The scene objects of all planets and buildings on the loading page.</summary>
    /// <remarks>Each object has the same name as its drawing.</remarks>
    readonly List<SceneObject> things = [];

    readonly Slider slider = new() { Interactable = false, DisabledColor = Color.White };
    readonly Label versionText = new() { FontSize = 18, Color = Kit.Paper.WithAlpha(0.7f), Anchor = Anchor.BottomRight };
    readonly TextLocalization tipsText = new();
    readonly TextLocalization storiesText = new();
    readonly Picture foregroundLights = Kit.Picture("glow");
    readonly Picture mapVisitLoadingLogo = Kit.Picture("journey");
    readonly Picture darkness = new(Color.Black);
    SceneObject mapVisitLoadingContainer = null!;
    SceneObject poorConnectionIndicator = null!;
    SceneObject tip = null!;
    SceneObject island = null!;
    SceneObject words = null!;
    bool? isPortrait;

    public static SceneObject Build()
    {
        var page = new LoadingPage();
        return new("LoadingPage", Box.Fill())
        {
            new Canvas { Order = CanvasOrder.LoadingPage },
            page,
            // The image of the sky has soft edges, which must be outside the window.
            new SceneObject("Sky", Box.Fill(-40)) { Kit.Picture("sky") },
            new SceneObject("Stars", Box.Fill()) { new Stars(150) },
            page.Planet("sun", -548, 268, 330, 14, 22),
            page.Planet("planetMerman", 60, 270, 120, 30, 16),
            page.Planet("planetCrystallin", 590, 250, 210, -46, 20),
            page.Planet("planetEmobot", -600, -330, 230, 60, 18),
            (page.island = page.Island()),
            (page.words = page.Words()),
            new SceneObject("Version", Box.Fill(new(24, 0, 24, 16))) { page.versionText },
            new SceneObject("Darkness", Box.Fill()) { page.darkness },
        };
    }

    /// <summary>Places the loading page's texts beside the floating island, or below it if the window is taller than wide.</summary>
    public void OnLateFrame()
    {
        var window = SceneObject.Box.ActualSize;
        var becomesHigh = window.Y > window.X;
        if (isPortrait == becomesHigh)
            return;
        isPortrait = becomesHigh;
        island.Box.AnchoredPosition = becomesHigh ? new(0, 250) : new(290, 20);
        words.Box.AnchoredPosition = becomesHigh ? new(0, -310) : new(-325, 10);
    }

    /// <summary>
    /// Creates a planet that drifts slowly from side to side on the loading page, by the distance <paramref name="way"/> in the given
    /// number of seconds.
    /// </summary>
    /// <remarks>The position of the planet is given for a window of the design size, and scales with the window.</remarks>
    /// <param name="x">The horizontal distance from the middle of the page, in design units.</param>
    /// <param name="y">The vertical distance from the middle of the page, in design units.</param>
    /// <param name="way">In design units. Planets that should appear near need a longer distance.</param>
    SceneObject Planet(string name, float x, float y, float size, float way, float seconds)
    {
        var drift = new SceneObject("Drift", Box.Fill()) { Thing(name, Box.Fill(), fitsBox: true) };
        App.Tweens.MoveAxis(drift, 0, way, seconds, Ease.InOutSine, loop: Loop.PingPong);
        var place = new Vector2(0.5f) + new Vector2(x / DesignSize.Width, y / DesignSize.Height);
        return new("Planet", new Box(size, size) { AnchorMin = place, AnchorMax = place }) { drift };
    }

    SceneObject Island()
    {
        var land = new SceneObject("Land", new Box(0, 0));
        foreach (var (name, x, z) in town)
            land.Add(Thing(name, Box.At((x + z - 8) * MathF.Sqrt(0.5f) * TileLength, (z - x) / 2 * TileLength, 0, 0), fitsBox: false));
        land.Transform.LocalScale = new(LandScale, LandScale, 1);
        App.Tweens.MoveAxis(land, 1, 14, 2.6f, Ease.InOutSine, loop: Loop.PingPong);
        return new("Island", new Box(0, 0))
        {
            new SceneObject("Lights", new Box(980, 820)) { foregroundLights },
            land,
        };
    }

    SceneObject Thing(string name, Box place, bool fitsBox)
    {
        var thing = new SceneObject(name, place) { new SkeletonGraphic { FitsBox = fitsBox, CatchesTouches = false } };
        thing.Transform.LocalScale = Vector3.Zero;
        things.Add(thing);
        return thing;
    }

    /// <summary>Draws the planets and buildings of the loading page, and then lets them appear one by one.</summary>
    /// <remarks>They are drawn on other threads. The sky is visible from the start.</remarks>
    async Task ShowThings()
    {
        const ResourceManager.SkeletonType Map = ResourceManager.SkeletonType.map;
        await ResourceManager.PrepareSkeletons(things.Select(thing => thing.Name), Map, LandScale * Get<Canvas>()!.ScaleFactor);
        if (IsDestroyed)
            return;
        foreach (var (number, thing) in things.Index())
        {
            var drawing = thing.Get<SkeletonGraphic>()!;
            drawing.Data = ResourceManager.GetSkeleton(thing.Name, Map);
            drawing.State?.Set(0, thing.Name == "platform" ? "idle" : "busy", loop: true);
            App.Tweens.Scale(thing, Vector3.One, 0.35f, Ease.OutBack, delay: number * 0.04f);
        }
    }

    SceneObject Words()
    {
        poorConnectionIndicator = new("PoorConnection", Box.Top())
        {
            Kit.Picture("panel-dark"),
            new Row { Spacing = 20, Padding = new(28, 18, 28, 20), Align = Anchor.Center },
            Kit.Icon("no-connection", 60),
            new SceneObject("Text", Box.Fill()) { Words(24), new TextLocalization("poor_connection") },
        };
        return new("Words", new Box(530))
        {
            new Column { Spacing = 26, Align = Anchor.Center },
            (mapVisitLoadingContainer = new("Journey", new Box(336, 160)) { mapVisitLoadingLogo }),
            new SceneObject("Name", Box.Top(140))
            {
                new Label { FontSize = 104, SmallestSize = 60, IsBold = true, Color = Kit.Paper, Outline = new(8, Kit.Night) },
                new TextLocalization("game_name"),
            },
            new SceneObject("Bar", Box.Top(36))
            {
                Kit.Picture("bar-back"),
                slider,
                // The filled part of the bar is longer than its value, so that its round end is complete even at a low value.
                new SceneObject("Track", Box.Fill(new(5, 5, 31, 5)))
                {
                    (slider.Fill = new("Fill", Box.Fill(new(0, 0, -26, 0))) { Kit.Picture("bar-fill") }),
                },
            },
            (tip = new("Tip", Box.Top())
            {
                Kit.Picture("panel-dark"),
                new Column { Padding = new(28, 18, 28, 20) },
                new SceneObject("Text", Box.Top()) { Words(24), tipsText },
            }),
            poorConnectionIndicator,
            new SceneObject("Story", Box.Top()) { Words(24), storiesText },
        };
    }

    static Label Words(float fontSize) =>
        new() { FontSize = fontSize, Color = Kit.Paper, Wraps = true, Shadow = new(new(0, -2), Kit.Night) };
}
