namespace Pellorin.Engine;

/// <summary>Loads the drawings in a folder, and finds each by its file name without the extension.</summary>
/// <remarks>The names must match exactly. Each file is read when it is first requested.</remarks>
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

    /// <summary>Returns the image or figure with the given file name (without the extension), or null if there is no such file.</summary>
    /// <remarks>The first request for a missing file logs a warning.</remarks>
    public T? Get(string name)
    {
        if (read.TryGetValue(name, out var known))
            return known;
        // Waiting for a read that is already in progress is faster than starting another one.
        if (coming.Remove(name, out var reading))
            return read[name] = reading.GetAwaiter().GetResult();
        if (files.TryGetValue(name, out var file))
            return read[name] = Read(file);
        Log.Warning($"There is no drawing \"{name}\" in {Folder}.");
        return read[name] = null;
    }

    /// <summary>
    /// Reads the given files in advance and renders their images in the given resolution on all processor cores, so that drawing them does
    /// not delay a frame.
    /// </summary>
    /// <remarks>Must be called on the game thread.</remarks>
    /// <param name="names">Names that do not exist are ignored.</param>
    /// <param name="pixelsPerUnit">The size at which the images will be drawn, in screen pixels for each design unit.</param>
    public async Task Prepare(IEnumerable<string> names, float pixelsPerUnit)
    {
        if (App.Platform.Graphics is NoGraphics)
            return; // Without a window, no image is ever drawn.
        var atlas = App.Painter.Atlas;
        var (scale, generation) = (atlas.Scale, atlas.Generation);
        var works = names.Distinct().Where(name => files.ContainsKey(name) && !IsKept(name))
            .Select(name => (Name: name, Pictures: Rasterise(Reading(name)))).ToList();
        foreach (var (name, work) in works)
        {
            var pictures = await work;
            if (atlas.Generation != generation)
                return; // The texture atlas was reset, usually because the window's size has changed. These images may have the wrong size.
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

    /// <summary>Returns all images that a loaded file contains, such as the parts of an animated figure.</summary>
    protected abstract IEnumerable<Sprite> PicturesOf(T drawing);
}

/// <summary>Loads the image files in a folder, each as one sprite.</summary>
public sealed class SpriteSheet(string folder) : DrawingFolder<Sprite>(folder)
{
    protected override Sprite Read(string file) => PictureFile.Read(file);

    protected override IEnumerable<Sprite> PicturesOf(Sprite drawing) => [drawing];
}

/// <summary>Loads skeletons from a folder. A skeleton is a drawing with movable parts, such as an animal.</summary>
/// <remarks>All skeletons share one library of animations.</remarks>
public sealed class SkeletonSheet(string folder, MotionLibrary motions) : DrawingFolder<SkeletonData>(folder)
{
    protected override SkeletonData Read(string file) => SkeletonData.Read(file, motions);

    protected override IEnumerable<Sprite> PicturesOf(SkeletonData drawing) =>
        drawing.Slots.SelectMany(slot => slot.Pictures).Select(picture => picture.Sprite);
}
