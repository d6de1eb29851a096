using System.Collections.Concurrent;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>Reads the palette files, which define the colour names for drawings in the game's own .solid format.</summary>
static class Palette
{
    static readonly ConcurrentDictionary<string, IReadOnlyDictionary<string, SKColor>> read = [];

    /// <summary>
    /// Returns the colours by name for the drawings in a folder. They come from the nearest <c>palette.txt</c>, in the folder itself or
    /// above it. Without such a file, the result is empty.
    /// </summary>
    public static IReadOnlyDictionary<string, SKColor> For(string folder)
    {
        for (var place = new DirectoryInfo(folder); place != null; place = place.Parent)
            if (Path.Combine(place.FullName, "palette.txt") is var file && File.Exists(file))
                return read.GetOrAdd(file, Read);
        return new Dictionary<string, SKColor>();
    }

    /// <summary>Reads a palette file. Each line contains a name and a colour. Text after // is a comment.</summary>
    static IReadOnlyDictionary<string, SKColor> Read(string file) => File.ReadLines(file)
        .Select(line => line.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        .Where(words => words.Length == 2)
        .ToDictionary(words => words[0], words => SKColor.Parse(words[1]));
}
