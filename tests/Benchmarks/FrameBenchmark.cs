using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Pellorin.Desktop;
using Pellorin.Engine;
using Color = Microsoft.Xna.Framework.Color;
using Vector2 = System.Numerics.Vector2;
using XnaVector2 = Microsoft.Xna.Framework.Vector2;

namespace Pellorin.Benchmarks;

/// <summary>The engine's whole frame against a bare SpriteBatch that draws the same quads. Opens a window.</summary>
sealed class FrameBenchmark : IBenchmark
{
    const string Walker = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="-50 -50 100 100">
          <g id="leg1"><rect x="-20" y="10" width="10" height="30" fill="#444"/></g>
          <g id="leg2"><rect x="10" y="10" width="10" height="30" fill="#444"/></g>
          <g id="arm1"><rect x="-35" y="-20" width="10" height="30" fill="#c84"/></g>
          <g id="body"><rect x="-25" y="-20" width="50" height="35" fill="#28c"/></g>
          <g id="arm2"><rect x="25" y="-20" width="10" height="30" fill="#c84"/></g>
          <g id="head"><circle cx="0" cy="-32" r="14" fill="#fc8"/></g>
          <g id="hat"><rect x="-15" y="-50" width="30" height="8" fill="#c22"/></g>
          <g id="flag"><rect x="30" y="-45" width="18" height="12" fill="#2c2"/></g>
        </svg>
        """;

    const string Motions = """
        walk 1
          leg1  turn 0:-22 0.5:22 1:-22
          leg2  turn 0:22 0.5:-22 1:22
          arm1  turn 0:18 0.5:-18 1:18
          arm2  turn 0:-18 0.5:18 1:-18
          head  turn 0:-4 0.5:4 1:-4
          body  scale 0:1 0.5:1.02,0.98 1:1
          flag  turn 0:-9 0.5:9 1:-9
          hat   move 0:0,0 0.5:0,3 1:0,0
        """;

    public void Run()
    {
        var folder = Directory.CreateTempSubdirectory("pellorin-benchmark-").FullName;
        try
        {
            var file = Path.Combine(folder, "walker.svg");
            File.WriteAllText(file, Walker);
            var sprite = PictureFile.Read(file);
            var skeleton = SkeletonData.Read(file, new("motions", Motions));

            // small, so that the work for each quad shows, and not the one for each pixel
            using var window = new Window(
                ("2,000 sprites", Crowd(2000, () => new SpriteRenderer { Sprite = sprite, Size = new(64, 64) })),
                ("200 skeletons of 8 parts", Crowd(200, () => Walk(new() { Data = skeleton }))));
            window.Run();
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    static SkeletonAnimation Walk(SkeletonAnimation walker)
    {
        walker.State!.Set(0, "walk", loop: true);
        return walker;
    }

    static Func<IEnumerable<SceneObject>> Crowd(int count, Func<Component> make) => () => Enumerable.Range(0, count)
        .Select(i => new SceneObject("one", new() { LocalPosition = new(i % 40 * 0.12f - 2.4f, 0, i / 40 * 0.1f - count / 800f), LocalScale = new(0.5f) }) { make() })
        .Append(new SceneObject("camera") { new WorldCamera() });

    sealed class Window : Microsoft.Xna.Framework.Game
    {
        const int Frames = 20;

        readonly (string Name, Func<IEnumerable<SceneObject>> Crowd)[] scenes;
        readonly Color[] onePixel = new Color[1];
        int frame;

        public Window(params (string, Func<IEnumerable<SceneObject>>)[] scenes)
        {
            this.scenes = scenes;
            _ = new GraphicsDeviceManager(this) { GraphicsProfile = GraphicsProfile.HiDef, PreferredBackBufferWidth = 1280, PreferredBackBufferHeight = 720 };
        }

        protected override void Draw(GameTime gameTime)
        {
            // the window gets its size only after some frames
            if (++frame < 5)
                return;
            foreach (var (name, crowd) in scenes)
                Compare(name, crowd);
            Exit();
        }

        void Compare(string name, Func<IEnumerable<SceneObject>> crowd)
        {
            using var screen = new ScreenGraphics(GraphicsDevice);
            using var batch = new SpriteBatch(GraphicsDevice);
            var recorder = new Recorder(screen);
            App.Start(new Platform { Graphics = recorder });
            App.Scenes.Register("crowd", crowd);
            App.Scenes.Load("crowd");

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
                batch.Begin();
                foreach (var quad in quads)
                    batch.Draw(quad.Texture, quad.Position, quad.Source, quad.Color, quad.Rotation, default, quad.Scale, SpriteEffects.None, 0);
                batch.End();
            }

            IBenchmark.Compare(
                ($"{name}: bare, {quads.Count} quads", () => Repeat(DrawBare)),
                ($"{name}: engine", () => Repeat(DrawByEngine)));
        }

        void Repeat(Action draw)
        {
            for (var i = 0; i < Frames; i++)
            {
                GraphicsDevice.Clear(Color.Black);
                draw();
                // the card is done when it can tell a pixel
                GraphicsDevice.GetBackBufferData(new Rectangle(0, 0, 1, 1), onePixel, 0, 1);
            }
        }
    }

    /// <summary>Hands everything on, and on demand writes down what a SpriteBatch needs to draw the same.</summary>
    sealed class Recorder(ScreenGraphics screen) : IGraphics
    {
        public List<Quad>? Quads { get; set; }

        public (int Width, int Height) ScreenSize => screen.ScreenSize;

        public ITexture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels) => screen.CreateTexture(width, height, pixels);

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
        public Rectangle Source { get; } = new(InPixels(texture, topLeft.Uv).ToPoint(), InPixels(texture, bottomRight.Uv - topLeft.Uv).ToPoint());
        public XnaVector2 Position { get; } = new(topLeft.Position.X, height - topLeft.Position.Y);
        public float Rotation { get; } = MathF.Atan2(topLeft.Position.Y - topRight.Position.Y, topRight.Position.X - topLeft.Position.X);
        public XnaVector2 Scale { get; } = new XnaVector2(Vector2.Distance(topLeft.Position, topRight.Position), Vector2.Distance(topRight.Position, bottomRight.Position))
            / InPixels(texture, bottomRight.Uv - topLeft.Uv);

        static XnaVector2 InPixels(Texture2D texture, Vector2 uv) => new(uv.X * texture.Width, uv.Y * texture.Height);
    }
}
