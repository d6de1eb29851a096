using System.Numerics;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Pellorin.Engine;

/// <summary>An SVG file.</summary>
sealed class VectorFile
{
    readonly bool hasClips;

    public VectorFile(SvgDocument root)
    {
        if (root is not { ViewBox: { Width: > 0, Height: > 0 } })
            throw new InvalidDataException("The SVG has no viewBox.");
        // its own size is of no interest: one unit of the viewBox is one unit of the design
        root.Width = root.ViewBox.Width;
        root.Height = root.ViewBox.Height;
        Root = root;
        hasClips = root.Descendants().Any(element => element is SvgClipPath);
    }

    public static VectorFile Read(string path) => new(SvgDocument.Open<SvgDocument>(path));

    public SvgDocument Root { get; }

    public Vector2 Size => new(Root.ViewBox.Width, Root.ViewBox.Height);

    /// <summary>The file's origin, seen from the drawing's bottom left with y up.</summary>
    public Vector2 Origin => FromCorner(0, 0);

    /// <summary>The shapes as they are shown now; later changes of the document do not matter.</summary>
    public Action<SKCanvas> Shapes()
    {
        // the library forgets the clips of a document that it has drawn before
        var document = hasClips ? (SvgDocument)Root.DeepCopy() : Root;
        var picture = new SKSvg().FromSvgDocument(document) ?? throw new InvalidDataException("The SVG cannot be drawn.");
        return canvas => canvas.DrawPicture(picture);
    }

    /// <summary>Reads a point and tells where it is from the drawing's bottom left, y up; null where the attribute is absent.</summary>
    public Vector2? Point(SvgElement element, string attribute) => Numbers(element, attribute) is [var x, var y] ? FromCorner(x, y) : null;

    /// <summary>Reads numbers that are parted by blanks or commas; null where the attribute is absent.</summary>
    public static float[]? Numbers(SvgElement element, string attribute)
    {
        if (!element.CustomAttributes.TryGetValue(attribute, out var text))
            return null;
        var words = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        return [.. words.Select(word => float.TryParse(word, out var number) ? number :
            throw new InvalidDataException($"\"{text}\" in {attribute} of {element.ID ?? "the SVG"} is not made of numbers."))];
    }

    Vector2 FromCorner(float x, float y) => new(x - Root.ViewBox.MinX, Root.ViewBox.MinY + Root.ViewBox.Height - y);
}
