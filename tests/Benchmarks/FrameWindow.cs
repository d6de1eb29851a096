using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Pellorin.Desktop;
using Color = Microsoft.Xna.Framework.Color;
using Vector2 = System.Numerics.Vector2;
using XnaVector2 = Microsoft.Xna.Framework.Vector2;

namespace Pellorin.Benchmarks;

/// <summary>
/// A window that compares the engine's frames with a SpriteBatch that only draws the same quads. It is small, so that the time depends on
/// the number of quads and not on the number of pixels.
/// </summary>
sealed class FrameWindow : Microsoft.Xna.Framework.Game
{
    const int Frames = 20;

    readonly (string Name, Action<IGraphics> Start)[] scenes;
    readonly Color[] onePixel = new Color[1];
    int frame;

    /// <param name="scenes">The scenes to measure. Each action starts the application with the given graphics.</param>
    public FrameWindow(params (string, Action<IGraphics>)[] scenes)
    {
        this.scenes = scenes;
        _ = new GraphicsDeviceManager(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef, PreferredBackBufferWidth = 1280, PreferredBackBufferHeight = 720,
        };
    }

    protected override void Draw(GameTime gameTime)
    {
        // The window gets its final size only after some frames.
        if (++frame < 5)
            return;
        foreach (var (name, start) in scenes)
            Compare(name, start);
        App.Start(new Platform()); // The application must end while its textures still exist on the graphics card.
        Exit();
    }

    void Compare(string name, Action<IGraphics> start)
    {
        using var screen = new ScreenGraphics(GraphicsDevice);
        using var batch = new SpriteBatch(GraphicsDevice);
        var recorder = new Recorder(screen);
        start(recorder);

        void DrawByEngine()
        {
            App.Frame();
            screen.Clear();
            App.Draw();
            screen.Flush();
        }

        DrawByEngine();
        recorder.Quads = [];
        DrawByEngine();
        var quads = recorder.Quads;
        recorder.Quads = null;

        void DrawBare()
        {
            GraphicsDevice.Clear(Color.Black);
            batch.Begin();
            foreach (var quad in quads)
                batch.Draw(quad.Texture, quad.Position, quad.Source, quad.Color, quad.Rotation, default, quad.Scale, SpriteEffects.None, 0);
            batch.End();
        }

        IBenchmark.Compare(
            ($"{name}: bare, {quads.Count} quads", () => Repeat(DrawBare)),
            ($"{name}: engine", () => Repeat(DrawByEngine)));
        if (recorder.IsCovered)
            Console.WriteLine("  This result is invalid, because something has covered the scene.");
    }

    void Repeat(Action draw)
    {
        for (var i = 0; i < Frames; i++)
        {
            draw();
            // Reading a pixel waits until the graphics card has finished drawing.
            GraphicsDevice.GetBackBufferData(new Rectangle(0, 0, 1, 1), onePixel, 0, 1);
        }
    }
}

/// <summary>
/// Passes all calls on to the screen. While <see cref="Quads"/> is not null, also records what a SpriteBatch needs to draw the same quads.
/// </summary>
sealed class Recorder(ScreenGraphics screen) : IGraphics
{
    public List<Quad>? Quads { get; set; }

    /// <summary>Whether a blurred copy has replaced what should have been drawn, so that the measurement is useless.</summary>
    public bool IsCovered { get; private set; }

    public (int Width, int Height) ScreenSize => screen.ScreenSize;

    public ITexture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels) => screen.CreateTexture(width, height, pixels);

    public ITexture CopyBlurred(bool replaces)
    {
        IsCovered |= replaces;
        return screen.CopyBlurred(replaces);
    }

    public byte[] ReadScreen() => screen.ReadScreen();

    public void DrawQuads(ITexture texture, ReadOnlySpan<Corner> corners, in ClipRectangle clip)
    {
        for (var quad = corners; Quads != null && quad.Length > 0; quad = quad[4..])
            Quads.Add(new(((ScreenGraphics.Texture)texture).Pixels, quad[0], quad[1], quad[2], screen.ScreenSize.Height));
        screen.DrawQuads(texture, corners, clip);
    }
}

sealed class Quad(Texture2D texture, Corner topLeft, Corner topRight, Corner bottomRight, int height)
{
    public Texture2D Texture => texture;
    public Color Color { get; } = new(topLeft.Color);
    public Rectangle Source { get; } =
        new(InPixels(texture, topLeft.Uv).ToPoint(), InPixels(texture, bottomRight.Uv - topLeft.Uv).ToPoint());
    public XnaVector2 Position { get; } = new(topLeft.Position.X, height - topLeft.Position.Y);
    public float Rotation { get; } = MathF.Atan2(topLeft.Position.Y - topRight.Position.Y, topRight.Position.X - topLeft.Position.X);
    public XnaVector2 Scale { get; } = new XnaVector2(
        Vector2.Distance(topLeft.Position, topRight.Position), Vector2.Distance(topRight.Position, bottomRight.Position))
        / InPixels(texture, bottomRight.Uv - topLeft.Uv);

    static XnaVector2 InPixels(Texture2D texture, Vector2 uv) => new(uv.X * texture.Width, uv.Y * texture.Height);
}
