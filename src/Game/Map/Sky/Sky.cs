namespace Pellorin.Map;

/// <summary>Draws the space in which the city floats: an image that fills the window, and stars in front of it.</summary>
/// <remarks>When the camera moves, the stars move less than the city, because they are far away.</remarks>
public sealed class Sky : WorldGraphic
{
    const int Stars = 140;
    const float StarsFollow = 0.06f;

    /// <summary>The sun and the planets, with their sizes and their positions from the middle of the sky in world units.</summary>
    static readonly (string Drawing, float Right, float Up, float Size)[] planets =
    [
        ("sun", -1.75f, 0.86f, 0.55f), ("planetEmobot", 1.64f, 0.78f, 0.66f), ("planetCrystallin", -1.64f, -0.78f, 0.51f),
        ("planetMerman", 1.72f, -0.86f, 0.43f), ("planetNabat", 0.74f, 1.4f, 0.39f),
    ];

    /// <summary>
    /// For each star in the sky, its position as a share of the window (X and Y), its size in thousandths of the window's height (Z), and
    /// the phase in which it twinkles (W).
    /// </summary>
    readonly Vector4[] stars = new Vector4[Stars];

    Sprite? picture;
    string? shown;

    Sky()
    {
        (Layer, Order) = (SortingLayer.Bottom, -100);
        var random = new Random(7);
        foreach (ref var star in stars.AsSpan())
        {
            var (x, y, size, moment) = (random.NextSingle(), random.NextSingle(), random.NextSingle(), random.NextSingle());
            star = new(x, y, 1.6f + 3 * MathF.Pow(size, 4), moment * MathF.Tau);
        }
    }

    /// <summary>The names of all drawings that move in the sky, such as planets and meteors.</summary>
    public static IEnumerable<string> Drawings =>
        [.. planets.Select(planet => planet.Drawing), "background", "crystalMeteor", "meteoriteMeteor"];

    protected override float Reach => float.PositiveInfinity;

    /// <summary>Creates the object tree of the sky, with its stars, planets and meteors.</summary>
    public static SceneObject Build()
    {
        var sky = new Sky();
        var passing = new FixedSkeletonAnimation { Layer = SortingLayer.Bottom, Order = -90 };
        var wonders = new SceneObject("Passing")
        {
            Far("background", passing), new PlanetDecorator { stickiness = 100, zoomEffect = 100, initialScale = 0.7f },
        };
        var all = new SceneObject("Sky")
        {
            sky,
            new BackgroundManager(),
            new BackgroundAnimationManager { background = sky, skeletonAnimation = passing },
            new AnimatedMapElementsManager(),
            new ObjectDeactivationBasedOnQuality { controlledObject = wonders, mode = QualityBasedDeactivationMode.ActiveOnHighAndMedium },
            wonders,
        };
        foreach (var (drawing, right, up, size) in planets)
            all.Add(new SceneObject(drawing, new() { LocalPosition = WorldView.Right * right + WorldView.Up * up })
            {
                Far(drawing, new() { Layer = SortingLayer.Bottom, Order = -80 }),
                new PlanetDecorator { stickiness = 78, zoomEffect = 78, initialScale = size },
            });
        return all;
    }

    /// <summary>Replaces the image that fills the sky by the image with the given name.</summary>
    /// <remarks>The new image covers the window and is drawn on other threads, so the old one stays until it is ready.</remarks>
    public async Task Show(string name)
    {
        shown = name;
        if (ResourceManager.GetSpritesSheet(ResourceManager.AtlasName.gui) is not { } sheet || sheet.Get(name) is not { } next)
            return;
        var (width, height) = App.Platform.Graphics.ScreenSize;
        await sheet.Prepare([name], GetScale(next, new(width, height)));
        if (shown == name)
            picture = next;
    }

    protected override void Draw(Painter painter, in Matrix3x2 placement)
    {
        if (WorldCamera.Main is not { } camera)
            return;
        var view = camera.View;
        var screen = new Vector2(view.Width, view.Height);
        if (picture != null)
        {
            var size = picture.Size * GetScale(picture, screen);
            painter.Draw(picture, size, Matrix3x2.CreateTranslation((screen - size) / 2), Color);
        }

        var moved = new Vector2(Vector3.Dot(view.Center, WorldView.Right), Vector3.Dot(view.Center, WorldView.Up)) * StarsFollow / 6;
        foreach (ref readonly var star in stars.AsSpan())
        {
            var at = new Vector2(star.X, star.Y) - moved;
            at = (at - new Vector2(MathF.Floor(at.X), MathF.Floor(at.Y))) * screen;
            var size = star.Z * view.Height / 1000;
            var light = 0.55f + 0.35f * MathF.Sin((float)App.Time * 1.3f + star.W);
            var turned = Matrix3x2.CreateRotation(MathF.PI / 4) * Matrix3x2.CreateTranslation(at);
            painter.DrawRectangle(new(size), turned, Color.WithAlpha(light));
        }
    }

    /// <summary>Returns the scale at which the image just covers the window. Its proportions stay the same.</summary>
    static float GetScale(Sprite image, Vector2 window) => Math.Max(window.X / image.Size.X, window.Y / image.Size.Y);

    static FixedSkeletonAnimation Far(string drawing, FixedSkeletonAnimation skeleton)
    {
        skeleton.Data = ResourceManager.GetSkeleton(drawing, ResourceManager.SkeletonType.map);
        return skeleton;
    }
}
