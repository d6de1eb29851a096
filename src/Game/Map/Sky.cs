using System.Numerics;
using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Map;

/// <summary>
/// The space in which the city floats. Stars and planets are far away: they follow the camera less, the farther they are.
/// </summary>
public sealed class Sky : WorldGraphic
{
    const int Stars = 140;
    const float StarsFollow = 0.06f, PlanetsFollow = 0.22f;

    /// <summary>Where the planets are, right and up from the middle of the sky, and their size.</summary>
    static readonly (string Drawing, float Right, float Up, float Size)[] planets =
    [
        ("sun", -4.5f, 2.2f, 1.4f), ("planetEmobot", 4.2f, 2, 1.7f), ("planetCrystallin", -4.2f, -2, 1.3f),
        ("planetMerman", 4.4f, -2.2f, 1.1f), ("planetNabat", 1.9f, 3.6f, 1),
    ];

    /// <summary>Their drawings.</summary>
    public static IEnumerable<string> Planets => planets.Select(planet => planet.Drawing);

    /// <summary>Right and up as shares of the screen, the size in thousandths of its height, and the moment in which it twinkles.</summary>
    readonly Vector4[] stars = new Vector4[Stars];

    (Skeleton Skeleton, Vector3 At, float Size)[] bodies = [];

    public Sky() => Layer = SortingLayer.Bottom;

    /// <summary>Stretched over the whole screen.</summary>
    public Sprite? Picture { get; set; }

    protected override float Reach => float.PositiveInfinity;

    protected override void OnStarted()
    {
        DrawPicture().LogFailure(this);
        var random = new Random(7);
        foreach (ref var star in stars.AsSpan())
        {
            var (x, y, size, moment) = (random.NextSingle(), random.NextSingle(), random.NextSingle(), random.NextSingle());
            star = new(x, y, 1.6f + 3 * MathF.Pow(size, 4), moment * MathF.Tau);
        }
        bodies =
        [
            .. from planet in planets
               let drawing = ResourceManager.GetSkeleton(planet.Drawing, ResourceManager.SkeletonType.map)
               where drawing != null
               select (new Skeleton(drawing), WorldView.Right * planet.Right + WorldView.Up * planet.Up, planet.Size),
        ];
    }

    /// <summary>It is as large as the screen: other threads draw it, while the loading page is still in front of it.</summary>
    async Task DrawPicture()
    {
        const string Name = "background3";
        if (ResourceManager.GetSpritesSheet(ResourceManager.AtlasName.gui) is not { } sheet || sheet.Get(Name) is not { } picture)
            return;
        await sheet.Prepare([Name], App.Platform.Graphics.ScreenSize.Height / picture.Size.Y);
        Picture ??= picture;
    }

    protected override void Draw(Painter painter, in Matrix3x2 placement)
    {
        if (WorldCamera.Main is not { } camera)
            return;
        var view = camera.View;
        var screen = new Vector2(view.Width, view.Height);
        if (Picture != null)
            painter.Draw(Picture, screen, Matrix3x2.Identity, Color);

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

        // far things hardly grow when one comes nearer to the city
        var far = view with { Center = view.Center * PlanetsFollow, Size = 3 + (view.Size - 3) * PlanetsFollow };
        foreach (var (skeleton, at, size) in bodies)
        {
            var scaled = Matrix3x2.CreateScale(size * far.Scale / WorldView.DrawingUnits);
            scaled.Translation = far.ToScreen(at);
            skeleton.Draw(painter, scaled, Color);
        }
    }
}
