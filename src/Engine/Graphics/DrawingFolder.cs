namespace Pellorin.Engine;

/// <summary>
/// A folder of drawings, found by their exact names without the ending. Each is read when it is first asked for. What does
/// not exist is null, and its first miss is logged.
/// </summary>
public abstract class DrawingFolder<T> where T : class
{
    static readonly string[] endings = [".svg", ".solid", ".png"];

    readonly Dictionary<string, string> files = [];
    readonly Dictionary<string, T?> read = [];

    protected DrawingFolder(string folder)
    {
        Folder = folder;
        foreach (var file in Directory.EnumerateFiles(folder).Where(file => endings.Contains(Path.GetExtension(file))).Order(StringComparer.Ordinal))
            files[Path.GetFileNameWithoutExtension(file)] = file;
    }

    public string Folder { get; }
    public IReadOnlyCollection<string> Names => files.Keys;
    public IEnumerable<T> All => files.Keys.Select(name => Get(name)!);

    public T? Get(string name)
    {
        if (read.TryGetValue(name, out var known))
            return known;
        if (files.TryGetValue(name, out var file))
            return read[name] = Read(file);
        Log.Warning($"There is no drawing \"{name}\" in {Folder}.");
        return read[name] = null;
    }

    protected abstract T Read(string file);
}

/// <summary>A folder of pictures.</summary>
public sealed class SpriteSheet(string folder) : DrawingFolder<Sprite>(folder)
{
    protected override Sprite Read(string file) => PictureFile.Read(file);
}

/// <summary>A folder of skeletons, which share their motions.</summary>
public sealed class SkeletonSheet(string folder, MotionLibrary motions) : DrawingFolder<SkeletonData>(folder)
{
    protected override SkeletonData Read(string file) => SkeletonData.Read(file, motions);
}
