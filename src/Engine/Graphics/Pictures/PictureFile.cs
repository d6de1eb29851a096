using System.Numerics;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Pellorin.Engine;

/// <summary>
/// Reads pictures. An SVG file says in its root element where the picture is held, <c>data-pivot="64 120"</c>, and which
/// edges keep their size when it is stretched, <c>data-border="16"</c> or <c>"left bottom right top"</c>, all in the file's own units.
/// </summary>
public static class PictureFile
{
    /// <summary>A file that cannot be read is logged and gives a picture that everybody notices.</summary>
    public static Sprite Read(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        try
        {
            return new(name, path.EndsWith(".svg", StringComparison.OrdinalIgnoreCase) ? Draw(ReadSvg(path)) : Decode(File.ReadAllBytes(path)));
        }
        catch (Exception error)
        {
            Log.Error(error, $"reading the picture {path}");
            return new(name, Placeholder);
        }
    }

    /// <summary>Makes a sprite of a PNG or JPEG that came from elsewhere, such as a player's portrait; null if it is none.</summary>
    public static Sprite? FromBytes(string name, byte[] file)
    {
        try
        {
            return new(name, Decode(file));
        }
        catch (InvalidDataException error)
        {
            Log.Error(error, $"reading the picture {name}");
            return null;
        }
    }

    internal static SvgDocument ReadSvg(string path)
    {
        var document = SvgDocument.Open<SvgDocument>(path);
        if (document is not { ViewBox: { Width: > 0, Height: > 0 } })
            throw new InvalidDataException("The SVG has no viewBox.");
        return document;
    }

    internal static Vector2 SizeOf(SvgDocument document) => new(document.ViewBox.Width, document.ViewBox.Height);

    /// <summary>The document's shapes as they are now; later changes of the document do not matter.</summary>
    internal static Action<SKCanvas> ShapesOf(SvgDocument document)
    {
        // its own size is of no interest: one unit of the viewBox is one design unit
        document.Width = document.ViewBox.Width;
        document.Height = document.ViewBox.Height;
        var picture = new SKSvg().FromSvgDocument(document) ?? throw new InvalidDataException("The SVG cannot be drawn.");
        return canvas => canvas.DrawPicture(picture);
    }

    /// <summary>Reads numbers that are parted by blanks or commas; null where the attribute is absent.</summary>
    internal static float[]? Numbers(SvgElement element, string attribute)
    {
        if (!element.CustomAttributes.TryGetValue(attribute, out var text))
            return null;
        var words = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        return [.. words.Select(word => float.TryParse(word, out var number) ? number :
            throw new InvalidDataException($"\"{text}\" in {attribute} of {element.ID ?? "the SVG"} is not made of numbers."))];
    }

    internal static Drawing Placeholder { get; } = new(new(64, 64), canvas =>
    {
        using var paint = new SKPaint { Color = new(0xff, 0x00, 0xc8) };
        canvas.DrawRect(0, 0, 64, 64, paint);
        paint.Color = SKColors.White;
        for (var i = 0; i < 8; i++)
            canvas.DrawRect(i * 16 % 64 + i / 4 * 16 % 32, i / 4 * 32 + 8, 8, 16, paint);
    });

    static Drawing Draw(SvgDocument document)
    {
        var size = SizeOf(document);
        var pivot = Numbers(document, "data-pivot");
        return new(size, ShapesOf(document))
        {
            Pivot = pivot is [var x, var y] ? new(x - document.ViewBox.MinX, size.Y - (y - document.ViewBox.MinY)) : size / 2,
            Borders = Numbers(document, "data-border") switch
            {
                [var all] => new(all, all, all, all),
                [var left, var bottom, var right, var top] => new(left, bottom, right, top),
                _ => default,
            },
        };
    }

    static Drawing Decode(byte[] file)
    {
        var image = SKImage.FromEncodedData(file) ?? throw new InvalidDataException("This is no picture.");
        return new(new(image.Width, image.Height), canvas => canvas.DrawImage(image, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)));
    }
}
