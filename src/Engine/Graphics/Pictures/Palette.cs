using System.Collections.Concurrent;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>The colours' names that the drawings of a folder share: the nearest <c>palette.txt</c>, in the folder or above it.</summary>
static class Palette
{
    static readonly ConcurrentDictionary<string, IReadOnlyDictionary<string, SKColor>> read = [];

    public static IReadOnlyDictionary<string, SKColor> For(string folder)
    {
        for (var place = new DirectoryInfo(folder); place != null; place = place.Parent)
            if (Path.Combine(place.FullName, "palette.txt") is var file && File.Exists(file))
                return read.GetOrAdd(file, Read);
        return new Dictionary<string, SKColor>();
    }

    /// <summary>Each line is a name and a colour; what follows // is a remark.</summary>
    static IReadOnlyDictionary<string, SKColor> Read(string file) => File.ReadLines(file)
        .Select(line => line.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        .Where(words => words.Length == 2)
        .ToDictionary(words => words[0], words => SKColor.Parse(words[1]));
}
