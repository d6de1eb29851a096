using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Pellorin.Desktop;

/// <summary>
/// Draws on the window. Quads are gathered over the frame and reach the graphics card in one piece; neighbours with the
/// same texture and clip are one draw call.
/// </summary>
sealed class ScreenGraphics : IGraphics, IDisposable
{
    // as many as 16-bit indices can number; drawing more only takes another call
    const int QuadsPerCall = 0x10000 / 4;

    /// <summary>What lies blurred behind something else may move at a slower pace.</summary>
    const int FramesPerCopy = 3;

    static readonly VertexDeclaration cornerLayout = new(
        new VertexElement(0, VertexElementFormat.Vector2, VertexElementUsage.Position, 0),
        new VertexElement(8, VertexElementFormat.Color, VertexElementUsage.Color, 0),
        new VertexElement(12, VertexElementFormat.Vector2, VertexElementUsage.TextureCoordinate, 0));

    static readonly RasterizerState clipped = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    readonly GraphicsDevice device;
    readonly SpriteEffect effect;
    readonly IndexBuffer indices;
    readonly List<Batch> batches = [];
    readonly List<BlurredCopy> copies = [];
    DynamicVertexBuffer vertices;
    Corner[] waiting = new Corner[4 * 4096];
    int count;
    int hidden; // batches that a copy covers
    int drawn; // batches that the card has
    int copied; // copies that this picture uses

    public ScreenGraphics(GraphicsDevice device)
    {
        this.device = device;
        effect = new(device);
        indices = new(device, IndexElementSize.SixteenBits, QuadsPerCall * 6, BufferUsage.WriteOnly);
        indices.SetData(TwoTrianglesEach(QuadsPerCall));
        vertices = new(device, cornerLayout, waiting.Length, BufferUsage.WriteOnly);
    }

    public (int Width, int Height) ScreenSize
    {
        get
        {
            var screen = device.PresentationParameters;
            return (screen.BackBufferWidth, screen.BackBufferHeight);
        }
    }

    public ITexture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels)
    {
        var texture = new Texture(this, new(device, width, height));
        if (!pixels.IsEmpty)
            texture.Update(0, 0, width, height, pixels);
        return texture;
    }

    public void DrawQuads(ITexture texture, ReadOnlySpan<Corner> corners, in ClipRectangle clip)
    {
        var scissor = ToScissor(clip);
        if (corners.IsEmpty || scissor.Width <= 0 || scissor.Height <= 0)
            return;
        if (count + corners.Length > waiting.Length)
            Array.Resize(ref waiting, Math.Max(2 * waiting.Length, count + corners.Length));
        corners.CopyTo(waiting.AsSpan(count));

        var pixels = ((Texture)texture).Pixels;
        if (batches.Count > drawn && batches[^1] is var last && last.Texture == pixels && last.Scissor == scissor)
            batches[^1] = last with { End = count + corners.Length };
        else
            batches.Add(new(pixels, scissor, count, count + corners.Length));
        count += corners.Length;
    }

    public ITexture CopyBlurred(bool replaces)
    {
        if (copied == copies.Count)
            copies.Add(new(device));
        var copy = copies[copied++];
        if (!replaces || ++copy.TimesShown >= FramesPerCopy || !copy.FitsScreen(ScreenSize))
        {
            copy.Take(ScreenSize, scale => Draw(hidden, scale));
            // the card forgets the window's picture when it draws elsewhere
            device.SetRenderTarget(null);
            device.Clear(Microsoft.Xna.Framework.Color.Black);
            drawn = hidden;
        }
        if (replaces)
            drawn = hidden = batches.Count;
        return new Texture(this, copy.Picture);
    }

    /// <summary>Also between frames, when the card has shown the picture and forgotten it: then it is drawn once more.</summary>
    public byte[] ReadScreen()
    {
        if (drawn == batches.Count)
        {
            device.Clear(Microsoft.Xna.Framework.Color.Black);
            drawn = hidden;
        }
        Flush();
        var (width, height) = ScreenSize;
        var pixels = new byte[width * height * 4];
        device.GetBackBufferData(pixels);
        return pixels;
    }

    /// <summary>Begins a new picture.</summary>
    public void Clear()
    {
        device.Clear(Microsoft.Xna.Framework.Color.Black);
        batches.Clear();
        count = hidden = drawn = copied = 0;
    }

    /// <summary>Sends what was gathered to the graphics card.</summary>
    public void Flush()
    {
        Draw(drawn, 1);
        drawn = batches.Count;
    }

    public void Dispose()
    {
        copies.ForEach(copy => copy.Dispose());
        vertices.Dispose();
        indices.Dispose();
        effect.Dispose();
    }

    void Draw(int from, float scale)
    {
        if (from == batches.Count)
            return;
        if (vertices.VertexCount < waiting.Length)
        {
            vertices.Dispose();
            vertices = new(device, cornerLayout, waiting.Length, BufferUsage.WriteOnly);
        }
        var first = batches[from].Start;
        vertices.SetData(waiting, first, count - first, SetDataOptions.Discard);
        device.SetVertexBuffer(vertices);
        device.Indices = indices;
        device.BlendState = BlendState.AlphaBlend;
        device.DepthStencilState = DepthStencilState.None;
        device.RasterizerState = clipped;
        device.SamplerStates[0] = SamplerState.LinearClamp;
        // the engine's y goes up, the card's helper expects it to go down
        effect.TransformMatrix = Matrix.CreateScale(scale, -scale, 1) * Matrix.CreateTranslation(0, ScreenSize.Height * scale, 0);
        effect.CurrentTechnique.Passes[0].Apply();

        for (; from < batches.Count; from++)
        {
            var batch = batches[from];
            if (batch.Texture.IsDisposed)
                continue;
            device.Textures[0] = batch.Texture;
            device.ScissorRectangle = scale == 1 ? batch.Scissor : Scaled(batch.Scissor, scale);
            for (var start = batch.Start; start < batch.End; start += QuadsPerCall * 4)
            {
                var triangles = Math.Min(batch.End - start, QuadsPerCall * 4) / 2;
                device.DrawIndexedPrimitives(PrimitiveType.TriangleList, start - first, 0, triangles);
            }
        }
    }

    static Rectangle Scaled(in Rectangle area, float scale)
    {
        var (left, top) = ((int)(area.Left * scale), (int)(area.Top * scale));
        return new(left, top, (int)MathF.Ceiling(area.Right * scale) - left, (int)MathF.Ceiling(area.Bottom * scale) - top);
    }

    static ushort[] TwoTrianglesEach(int quads)
    {
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        var indices = new ushort[quads * 6];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        return indices;
    }

    Rectangle ToScissor(in ClipRectangle clip)
    {
        var (width, height) = ScreenSize;
        var left = (int)Math.Clamp(MathF.Round(clip.Left), 0, width);
        var right = (int)Math.Clamp(MathF.Round(clip.Right), 0, width);
        var bottom = (int)Math.Clamp(MathF.Round(clip.Bottom), 0, height);
        var top = (int)Math.Clamp(MathF.Round(clip.Top), 0, height);
        return new(left, height - top, right - left, top - bottom);
    }

    readonly record struct Batch(Texture2D Texture, Rectangle Scissor, int Start, int End);

    public sealed class Texture(ScreenGraphics graphics, Texture2D pixels) : ITexture
    {
        public Texture2D Pixels => pixels;
        public int Width => pixels.Width;
        public int Height => pixels.Height;

        public void Update(int x, int y, int width, int height, ReadOnlySpan<byte> data)
        {
            // quads that wait were meant for the old pixels
            graphics.Flush();
            pixels.SetData(0, new Rectangle(x, y, width, height), data.ToArray(), 0, width * height * 4);
        }

        public void Dispose()
        {
            graphics.Flush();
            pixels.Dispose();
        }
    }
}
