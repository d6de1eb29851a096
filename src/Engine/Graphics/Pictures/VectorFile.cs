using System.Numerics;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Pellorin.Engine;

/// <summary>Reads and draws an SVG file, and provides the points and numbers that the game stores in its additional attributes.</summary>
sealed class VectorFile
{
    readonly bool hasClips;

    public VectorFile(SvgDocument root)
    {
        if (root is not { ViewBox: { Width: > 0, Height: > 0 } })
            throw new InvalidDataException("The SVG has no viewBox.");
        // One unit of the viewBox is one design unit. The size that the file specifies for itself is ignored.
        root.Width = root.ViewBox.Width;
        root.Height = root.ViewBox.Height;
        Root = root;
        hasClips = root.Descendants().Any(element => element is SvgClipPath);
    }

    public static VectorFile Read(string path) => new(SvgDocument.Open<SvgDocument>(path));

    public SvgDocument Root { get; }

    public Vector2 Size => new(Root.ViewBox.Width, Root.ViewBox.Height);

    /// <summary>The point 0, 0 of the file's own coordinates, measured from the bottom left corner of the image, with y upwards.</summary>
    public Vector2 Origin => FromCorner(0, 0);

    /// <summary>Returns an action that draws the current content of the SVG document.</summary>
    /// <remarks>Later changes to the document do not affect the action.</remarks>
    public Action<SKCanvas> Shapes()
    {
        // The SVG library ignores the clip paths of a document that it has already drawn, so it gets a copy.
        var document = hasClips ? (SvgDocument)Root.DeepCopy() : Root;
        var picture = new SKSvg().FromSvgDocument(document) ?? throw new InvalidDataException("The SVG cannot be drawn.");
        return canvas => canvas.DrawPicture(picture);
    }

    /// <summary>Reads a point from an attribute of an SVG element, or returns null if the attribute is missing.</summary>
    /// <remarks>The result is measured from the bottom left corner of the image, with y upwards.</remarks>
    public Vector2? Point(SvgElement element, string attribute) => Numbers(element, attribute) is [var x, var y] ? FromCorner(x, y) : null;

    /// <summary>
    /// Reads the numbers in an attribute of an SVG element, such as "64 120", or returns null if the attribute is missing.
    /// </summary>
    /// <remarks>The numbers are separated by spaces or commas.</remarks>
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
