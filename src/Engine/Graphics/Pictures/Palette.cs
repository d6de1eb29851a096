using System.Collections.Concurrent;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>Reads palette files, which define the names of colors for drawings in the game's own .solid format.</summary>
static class Palette
{
    static readonly ConcurrentDictionary<string, IReadOnlyDictionary<string, SKColor>> read = [];

    /// <summary>
    /// Returns the named colors for the drawings in a folder, from the <c>palette.txt</c> in this folder or the nearest folder above it.
    /// </summary>
    /// <remarks>Without such a file, the result is empty.</remarks>
    public static IReadOnlyDictionary<string, SKColor> For(string folder)
    {
        for (var place = new DirectoryInfo(folder); place != null; place = place.Parent)
            if (Path.Combine(place.FullName, "palette.txt") is var file && File.Exists(file))
                return read.GetOrAdd(file, Read);
        return new Dictionary<string, SKColor>();
    }

    /// <summary>Reads a palette file, in which each line contains the name of a color and its value.</summary>
    /// <remarks>Text after // is a comment.</remarks>
    static IReadOnlyDictionary<string, SKColor> Read(string file) => File.ReadLines(file)
        .Select(line => line.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        .Where(words => words.Length == 2)
        .ToDictionary(words => words[0], words => SKColor.Parse(words[1]));
}
