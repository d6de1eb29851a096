using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Pellorin.Desktop;

/// <summary>Draws the game in its window.</summary>
/// <remarks>
/// The quads of a frame are collected and sent to the graphics card together. Consecutive quads with the same texture and clipping area are
/// drawn with a single call.
/// </remarks>
sealed class ScreenGraphics : IGraphics, IDisposable
{
    // The number of quads whose corners 16-bit indices can address. If there are more, they need another draw call.
    const int QuadsPerCall = 0x10000 / 4;

    /// <summary>The number of successive frames that show the same blurred background of a screen or popup.</summary>
    /// <remarks>Behind another screen, the city may move less smoothly.</remarks>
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
    // The number of batches of quads that are covered by a blurred copy.
    int hidden;
    // The number of batches that the graphics card has already received.
    int drawn;
    // The number of blurred copies that the current frame uses.
    int copied;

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
        if (!replaces || ++copy.ReuseCount >= FramesPerCopy || !copy.FitsScreen(ScreenSize))
        {
            copy.Take(ScreenSize, scale => Draw(hidden, scale));
            // Drawing on the copy has discarded the image of the window, so the next drawing starts with an empty window.
            device.SetRenderTarget(null);
            device.Clear(Microsoft.Xna.Framework.Color.Black);
            drawn = hidden;
        }
        if (replaces)
            drawn = hidden = batches.Count;
        return new Texture(this, copy.Picture);
    }

    /// <summary>Returns the pixels of the current frame.</summary>
    /// <remarks>A frame that was already drawn is drawn again, because the graphics card does not keep it after displaying it.</remarks>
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

    /// <summary>Starts a new frame: fills the window with black and discards the quads of the previous frame.</summary>
    public void Clear()
    {
        device.Clear(Microsoft.Xna.Framework.Color.Black);
        batches.Clear();
        count = hidden = drawn = copied = 0;
    }

    /// <summary>Sends the collected quads to the graphics card.</summary>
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
        // In the engine y points up, in the graphics library it points down.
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
            // Quads that were collected before this change still need the old pixels.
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
