using System.Collections;

namespace Pellorin.Engine;

/// <summary>A folder of pictures, found by their exact names (without ".svg" or ".png"). Each is read when it is first asked for.</summary>
public sealed class SpriteSheet : IEnumerable<Sprite>
{
    readonly Dictionary<string, string> files = [];
    readonly Dictionary<string, Sprite?> sprites = [];

    public SpriteSheet(string folder)
    {
        Folder = folder;
        foreach (var file in Directory.EnumerateFiles(folder).Where(file => Path.GetExtension(file) is ".svg" or ".png").Order(StringComparer.Ordinal))
            files[Path.GetFileNameWithoutExtension(file)] = file;
    }

    public string Folder { get; }
    public IReadOnlyCollection<string> Names => files.Keys;

    /// <summary>The picture of that name, or null; the first miss is logged.</summary>
    public Sprite? Get(string name)
    {
        if (sprites.TryGetValue(name, out var sprite))
            return sprite;
        if (files.TryGetValue(name, out var file))
            sprite = PictureFile.Read(file);
        else
            Log.Warning($"There is no picture \"{name}\" in {Folder}.");
        return sprites[name] = sprite;
    }

    public IEnumerator<Sprite> GetEnumerator() => files.Keys.Select(name => Get(name)!).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
