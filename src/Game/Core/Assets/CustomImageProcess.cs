namespace Pellorin.Core;

/// <summary>Applies effects, such as sepia, to the pixels of an image. Nothing in the game uses this class.</summary>
/// <remarks>The methods return new pixels and leave the image unchanged.</remarks>
public static class CustomImageProcess
{
    public static Color[] SetSepia(Color[] image) => Array.ConvertAll(image, pixel =>
    {
        var light = 0.299f * pixel.R + 0.587f * pixel.G + 0.114f * pixel.B;
        return new Color(light, 0.95f * light, 0.82f * light, pixel.A);
    });

    public static Color[] SetGrayscale(Color[] image) => Array.ConvertAll(image, pixel =>
    {
        var light = (pixel.R + pixel.G + pixel.B) / 3;
        return new Color(light, light, light, 1);
    });

    public static Color[] SetNegative(Color[] image) =>
        Array.ConvertAll(image, pixel => new Color(1 - pixel.R, 1 - pixel.G, 1 - pixel.B, 1));

    /// <summary>
    /// Returns an image's pixels with a mosaic effect: all pixels in a square of the given size get the color of its middle pixel.
    /// </summary>
    /// <param name="image">The image's pixels, row by row.</param>
    public static Color[] SetPixelate(Color[] image, int width, int size)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(size, 1);
        int Middle(int place, int length) => Math.Min(place - place % size + size / 2, length - 1);
        return [.. image.Select((_, i) => image[Middle(i / width, image.Length / width) * width + Middle(i % width, width)])];
    }
}
