namespace Pellorin.Engine;

/// <summary>A temporary folder for the images that a test writes.</summary>
public sealed class TestArt : IDisposable
{
    public TestArt() => Directory.CreateDirectory(Folder);

    public string Folder { get; } = Path.Combine(Path.GetTempPath(), "pellorin-art-" + Guid.NewGuid().ToString("N"));

    /// <summary>Writes an SVG file with the given size and shapes, and returns its path.</summary>
    public string Svg(string name, int width, int height, string shapes, string attributes = "") =>
        File(name + ".svg", $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {width} {height}\" {attributes}>{shapes}</svg>");

    public string File(string name, string text)
    {
        var path = Path.Combine(Folder, name);
        System.IO.File.WriteAllText(path, text);
        return path;
    }

    public void Dispose() => Directory.Delete(Folder, true);
}

static class BitmapExtensions
{
    /// <summary>Returns the color at a point of the screen, in the form "#ff0000". The point is counted from the bottom left.</summary>
    public static string ColorAt(this BitmapGraphics graphics, int x, int y)
    {
        var (width, height) = graphics.ScreenSize;
        var pixel = graphics.ReadScreen().AsSpan(((height - 1 - y) * width + x) * 4, 3);
        return $"#{pixel[0]:x2}{pixel[1]:x2}{pixel[2]:x2}";
    }
}
