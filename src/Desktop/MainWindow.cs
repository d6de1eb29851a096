using System.Numerics;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Pellorin.Engine;
using Vector2 = System.Numerics.Vector2;

namespace Pellorin.Desktop;

/// <summary>The game's window.</summary>
sealed class MainWindow : Microsoft.Xna.Framework.Game
{
    readonly Options options;
    ScreenGraphics graphics = null!;
    WindowEvents events = null!;
    Screenshot? screenshot;
    InputState input = new();
    ITexture spot = null!;
    Corner[] corners = new Corner[8000];
    int frame;

    public MainWindow(Options options)
    {
        this.options = options;
        _ = new GraphicsDeviceManager(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef,
            PreferredBackBufferWidth = options.Width,
            PreferredBackBufferHeight = options.Height,
        };
        Window.Title = "Pellorin";
        Window.AllowUserResizing = true;
        IsMouseVisible = true;
        IsFixedTimeStep = false;
        InactiveSleepTime = TimeSpan.Zero;
    }

    protected override void LoadContent()
    {
        graphics = new(GraphicsDevice);
        events = new(() => graphics.ScreenSize);
        if (options.Screenshot is { } file)
            screenshot = new(file);
        var p = new byte[64 * 64 * 4];
        for (var i = 0; i < 64 * 64; i++)
        {
            var a = Math.Clamp(32 - (new Vector2(i % 64, i / 64) - new Vector2(31.5f)).Length(), 0, 1);
            p[4 * i] = p[4 * i + 1] = p[4 * i + 2] = p[4 * i + 3] = (byte)(255 * a);
        }
        spot = graphics.CreateTexture(64, 64, p);
    }

    protected override void Draw(GameTime gameTime)
    {
        GraphicsDevice.Clear(Color.CornflowerBlue);
        events.Fill(input);
        foreach (var touch in input.Touches)
            if (touch.Phase != TouchPhase.Stationary) Console.WriteLine(touch);
        if (input.Typed != "" || input.KeysDown.Count > 0 || input.Wheel != 0) Console.WriteLine($"{input.Typed} {string.Join(',', input.KeysDown)} {input.Wheel}");
        frame++;
        for (var i = 0; i < 2000; i++)
        {
            var at = new Vector2(i * 37 % 1300, (i * 91 + frame) % 740);
            var c = 0xff000000u | (uint)(i * 123457 & 0xffffff);
            corners[4 * i] = new(at + new Vector2(0, 40), c, new(0, 0));
            corners[4 * i + 1] = new(at + new Vector2(40, 40), c, new(1, 0));
            corners[4 * i + 2] = new(at + new Vector2(40, 0), c, new(1, 1));
            corners[4 * i + 3] = new(at, c, new(0, 1));
        }
        graphics.DrawQuads(spot, corners, new(100, 100, 1200, 700));
        graphics.Flush();
        if (screenshot?.Take(graphics) == true)
            Exit();
        base.Draw(gameTime);
    }
}
