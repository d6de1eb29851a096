using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>Reads image files: PNG, SVG, and the game's own .solid format.</summary>
/// <remarks>
/// The root element of an SVG file can have additional attributes, in the units of the file. <c>data-pivot="64 120"</c> is the point that
/// is placed at the sprite's position. <c>data-border="16"</c> or <c>"left top right bottom"</c> sets the edges that keep their width when
/// the image is stretched. <c>data-soft="4"</c> marks an image without fine details, which is rendered four times smaller.
/// </remarks>
public static class PictureFile
{
    /// <summary>Reads an image file, or logs an error and returns a conspicuous pink placeholder if the file cannot be read.</summary>
    public static Sprite Read(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        try
        {
            return new(name, Path.GetExtension(path) switch
            {
                ".png" => Decode(File.ReadAllBytes(path)),
                ".solid" => SolidDrawing.Read(path).Whole,
                _ => Draw(VectorFile.Read(path)),
            });
        }
        catch (Exception error)
        {
            Log.Error(error, $"reading the picture {path}");
            return new(name, Placeholder);
        }
    }

    internal static Drawing Placeholder { get; } = new(new(64, 64), canvas =>
    {
        using var paint = new SKPaint { Color = new(0xff, 0x00, 0xc8) };
        canvas.DrawRect(0, 0, 64, 64, paint);
        paint.Color = SKColors.White;
        for (var i = 0; i < 8; i++)
            canvas.DrawRect(i * 16 % 64 + i / 4 * 16 % 32, i / 4 * 32 + 8, 8, 16, paint);
    });

    internal static Drawing Draw(VectorFile file) => new(file.Size, file.Shapes())
    {
        Pivot = file.Point(file.Root, "data-pivot") ?? file.Size / 2,
        Borders = VectorFile.Numbers(file.Root, "data-border") switch
        {
            [var all] => all,
            [var left, var top, var right, var bottom] => new Edges(left, top, right, bottom),
            _ => default,
        },
        Softness = VectorFile.Numbers(file.Root, "data-soft") is [>= 1 and var softness] ? softness : 1,
    };

    static Drawing Decode(byte[] file)
    {
        var image = SKImage.FromEncodedData(file) ?? throw new InvalidDataException("This is no picture.");
        var smooth = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        return new(new(image.Width, image.Height), canvas => canvas.DrawImage(image, 0, 0, smooth));
    }
}
