using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Color = Microsoft.Xna.Framework.Color;

namespace Pellorin.Desktop;

/// <summary>A small blurred copy of the screen, which is displayed behind pages and popups.</summary>
/// <remarks>The copy is blurred by reducing and enlarging it, while neighboring pixels are mixed each time.</remarks>
sealed class BlurredCopy(GraphicsDevice device) : IDisposable
{
    /// <summary>The factors by which the image is smaller than the screen, one for each step of the blur effect.</summary>
    static readonly int[] parts = [4, 8, 4];

    /// <summary>To blur an image, five copies of it are mixed. These are the offsets of the copies in pixels.</summary>
    static readonly Vector2[] shifts = [new(0, 0), new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];

    readonly SpriteBatch copier = new(device);
    readonly RenderTarget2D?[] steps = new RenderTarget2D?[parts.Length];

    public Texture2D Picture => steps[^1]!;

    /// <summary>The number of frames in which this copy has been displayed again since it was taken.</summary>
    public int ReuseCount { get; set; }

    public bool FitsScreen((int Width, int Height) screen) => steps[0]?.Bounds.Size == SizeOf(0, screen);

    /// <summary>
    /// Fills this copy with the current content of the screen, which the callback <paramref name="draw"/> draws in a given scale, and blurs
    /// it.
    /// </summary>
    /// <remarks>Afterwards, the graphics card still draws on the copy, so the caller has to switch back to the window.</remarks>
    /// <param name="screen">The size of the screen in pixels.</param>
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
        ReuseCount = 0;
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
