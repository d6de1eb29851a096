using System.Numerics;
using Pellorin.Engine;

namespace Pellorin.Desktop;

/// <summary>Something to look at until the game has its own first scene: falling balls, which flee from a press.</summary>
sealed class FirstScene : Component, ILateFrameHook
{
    const int Balls = 300;
    const int Size = 64;

    readonly Corner[] corners = new Corner[4 * Balls];
    ITexture ball = null!;

    public static void Open()
    {
        App.Scenes.Register("first", () => [new SceneObject("Balls") { new FirstScene() }]);
        App.Scenes.Load("first");
    }

    protected override Task OnCreated()
    {
        var pixels = new byte[Size * Size * 4];
        for (var i = 0; i < Size * Size; i++)
            pixels.AsSpan(4 * i, 4).Fill((byte)(255 * Math.Clamp(Size / 2 - Vector2.Distance(new(i % Size + 0.5f, i / Size + 0.5f), new(Size / 2)), 0, 1)));
        ball = App.Platform.Graphics.CreateTexture(Size, Size, pixels);
        return Task.CompletedTask;
    }

    public void OnLateFrame()
    {
        var (width, height) = App.Platform.Graphics.ScreenSize;
        for (var i = 0; i < Balls; i++)
        {
            var speed = 20 + i * 7 % 60;
            var at = new Vector2(i * 379 % width, height + Size - (float)(i * 211 + App.Time * speed) % (height + 2 * Size));
            foreach (var touch in App.Input.Touches)
                at += Vector2.Normalize(at - touch.Position) * 5000 / (20 + Vector2.Distance(at, touch.Position));
            var color = 0xff000000u | (uint)(i * 0x51ed27 & 0xffffff);
            corners[4 * i] = new(at + new Vector2(0, Size), color, new(0, 0));
            corners[4 * i + 1] = new(at + new Vector2(Size, Size), color, new(1, 0));
            corners[4 * i + 2] = new(at + new Vector2(Size, 0), color, new(1, 1));
            corners[4 * i + 3] = new(at, color, new(0, 1));
        }
        App.Platform.Graphics.DrawQuads(ball, corners, ClipRectangle.None);
    }
}
