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
    readonly Dictionary<string, Task<T>> coming = [];

    protected DrawingFolder(string folder)
    {
        Folder = folder;
        foreach (var file in Directory.EnumerateFiles(folder).Order(StringComparer.Ordinal))
            if (endings.Contains(Path.GetExtension(file)))
                files[Path.GetFileNameWithoutExtension(file)] = file;
    }

    public string Folder { get; }
    public IReadOnlyCollection<string> Names => files.Keys;
    public IEnumerable<T> All => files.Keys.Select(name => Get(name)!);

    public T? Get(string name)
    {
        if (read.TryGetValue(name, out var known))
            return known;
        // waiting for what is on its way is quicker than beginning again
        if (coming.Remove(name, out var reading))
            return read[name] = reading.GetAwaiter().GetResult();
        if (files.TryGetValue(name, out var file))
            return read[name] = Read(file);
        Log.Warning($"There is no drawing \"{name}\" in {Folder}.");
        return read[name] = null;
    }

    /// <summary>
    /// Reads drawings and makes their pixels on all cores, for being drawn at so many pixels a unit. Later, showing them
    /// costs nothing. To be called on the game thread.
    /// </summary>
    public async Task Prepare(IEnumerable<string> names, float pixelsPerUnit)
    {
        if (App.Platform.Graphics is NoGraphics)
            return; // nobody will look
        var atlas = App.Painter.Atlas;
        var (scale, generation) = (atlas.Scale, atlas.Generation);
        var works = names.Distinct().Where(name => files.ContainsKey(name) && !IsKept(name)).Select(name => (Name: name, Pictures: Rasterise(Reading(name)))).ToList();
        foreach (var (name, work) in works)
        {
            var pictures = await work;
            if (atlas.Generation != generation)
                return; // the window has changed meanwhile
            Get(name);
            foreach (var (sprite, picture) in pictures)
                sprite.Keep(atlas, pixelsPerUnit, picture);
        }

        bool IsKept(string name) =>
            read.GetValueOrDefault(name) is { } known && PicturesOf(known).All(sprite => sprite.IsKept(atlas, pixelsPerUnit));

        Task<List<(Sprite, RasterPicture)>> Rasterise(Task<T> reading) => Task.Run(async () =>
            PicturesOf(await reading).Select(sprite => (sprite, sprite.Rasterise(scale, pixelsPerUnit))).ToList());
    }

    Task<T> Reading(string name)
    {
        if (read.GetValueOrDefault(name) is { } known)
            return Task.FromResult(known);
        if (!coming.TryGetValue(name, out var reading))
        {
            var file = files[name];
            coming[name] = reading = Task.Run(() => Read(file));
        }
        return reading;
    }

    protected abstract T Read(string file);

    /// <summary>What shows when the drawing does.</summary>
    protected abstract IEnumerable<Sprite> PicturesOf(T drawing);
}

/// <summary>A folder of pictures.</summary>
public sealed class SpriteSheet(string folder) : DrawingFolder<Sprite>(folder)
{
    protected override Sprite Read(string file) => PictureFile.Read(file);

    protected override IEnumerable<Sprite> PicturesOf(Sprite drawing) => [drawing];
}

/// <summary>A folder of skeletons, which share their motions.</summary>
public sealed class SkeletonSheet(string folder, MotionLibrary motions) : DrawingFolder<SkeletonData>(folder)
{
    protected override SkeletonData Read(string file) => SkeletonData.Read(file, motions);

    protected override IEnumerable<Sprite> PicturesOf(SkeletonData drawing) =>
        drawing.Slots.SelectMany(slot => slot.Pictures).Select(picture => picture.Sprite);
}
