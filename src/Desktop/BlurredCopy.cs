using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Color = Microsoft.Xna.Framework.Color;

namespace Pellorin.Desktop;

/// <summary>
/// A small copy of the screen. It is blurred by being made smaller and larger again, each time with its neighbours mixed in.
/// </summary>
sealed class BlurredCopy(GraphicsDevice device) : IDisposable
{
    /// <summary>The part of the screen's pixels each way that each step has.</summary>
    static readonly int[] parts = [4, 8, 4];

    /// <summary>A step is the mean of the last one and of four more, shifted by a pixel.</summary>
    static readonly Vector2[] shifts = [new(0, 0), new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];

    readonly SpriteBatch copier = new(device);
    readonly RenderTarget2D?[] steps = new RenderTarget2D?[parts.Length];

    public Texture2D Picture => steps[^1]!;

    /// <summary>How often it was shown since it was taken.</summary>
    public int TimesShown { get; set; }

    public bool FitsScreen((int Width, int Height) screen) => steps[0]?.Bounds.Size == SizeOf(0, screen);

    /// <summary>Leaves the graphics card drawing on the copy.</summary>
    /// <param name="screen">The screen's size.</param>
    /// <param name="draw">Draws what is on the screen, in the given scale.</param>
    public void Take((int Width, int Height) screen, Action<float> draw)
    {
        for (var i = 0; i < steps.Length; i++)
        {
            var size = SizeOf(i, screen);
            if (steps[i] is not { } step || step.Bounds.Size != size)
            {
                steps[i]?.Dispose();
                steps[i] = step = new(device, size.X, size.Y);
            }
            device.SetRenderTarget(step);
            device.Clear(Color.Black);
            if (i == 0)
                draw(1f / parts[0]);
            else
                Blur(steps[i - 1]!, size);
        }
        TimesShown = 0;
    }

    public void Dispose()
    {
        foreach (var step in steps)
            step?.Dispose();
        copier.Dispose();
    }

    static Point SizeOf(int step, (int Width, int Height) screen) =>
        new(Math.Max(1, screen.Width / parts[step]), Math.Max(1, screen.Height / parts[step]));

    void Blur(Texture2D picture, Point size)
    {
        var scale = size.ToVector2() / picture.Bounds.Size.ToVector2();
        copier.Begin(SpriteSortMode.Deferred, BlendState.AlphaBlend, SamplerState.LinearClamp);
        for (var i = 0; i < shifts.Length; i++)
            copier.Draw(picture, shifts[i] * scale, null, Color.White * (1f / (i + 1)), 0, Vector2.Zero, scale, SpriteEffects.None, 0);
        copier.End();
    }
}
