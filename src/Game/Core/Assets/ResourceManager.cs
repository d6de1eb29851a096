namespace Pellorin.Core;

/// <summary>Finds the texts, templates, sounds and images that ship with the game by their names.</summary>
/// <remarks>
/// Keeps each of them in memory. A missing resource is logged and returned as null. Missing texts, templates and skeletons are remembered,
/// so that each is searched for and logged only once.
/// </remarks>
public static class ResourceManager
{
    public enum PrefabType { others, screens, popups, buildings, progressbars, floatings, toasts, tooltips, fullScreenStories }

    public enum SkeletonType { world, overlay, map }

    public enum AudioType { mapElements, characters, others }

    public enum AtlasName { map, gui }

    static readonly Dictionary<string, byte[]?> _textAssets = [];
    static readonly Dictionary<string, Func<SceneObject>?> _prefabs = [];
    static readonly Dictionary<string, SceneObject> _instantiatedPrefabs = [];
    static readonly Dictionary<SkeletonType, SkeletonSheet?> skeletonSheets = [];
    static readonly Dictionary<(string, SkeletonType, bool), SkeletonData?> _skeletons = [];
    static readonly Dictionary<string, AudioClip> _audios = [];
    static SoundBook? soundBook;
    static readonly Dictionary<AtlasName, SpriteSheet> _spriteSheets = [];

    /// <summary>The names of the animals that can have simplified images, which only some players see in an A/B test.</summary>
    /// <remarks>At present the game contains no such images, and the test is off.</remarks>
    static readonly string[] simplifiedAnimals = ["deer", "dolphin", "eel", "iguana", "panda", "penguin", "zebra"];

    static readonly HashSet<string> simplifiedSprites = [.. simplifiedAnimals.Select(animal => $"{animal}DNAReq")];
    static readonly HashSet<string> simplifiedPrefabs = [.. simplifiedAnimals.Select(animal => $"FactorySingle{animal}Prefab")];

    /// <summary>The endings of sprite names that request a special version of an item's image, such as "Req" in "carrotReq".</summary>
    /// <remarks>
    /// Several endings can be combined, as in "deerDNAReqTest". If the requested version does not exist, the last ending is removed and the
    /// next simpler name is used.
    /// </remarks>
    static readonly string[] variants = ["Test", "Req"];

    static ResourceManager() => App.Starting += () =>
    {
        _textAssets.Clear();
        _prefabs.Clear();
        _instantiatedPrefabs.Clear();
        skeletonSheets.Clear();
        _skeletons.Clear();
        _audios.Clear();
        _spriteSheets.Clear();
    };

    /// <summary>
    /// Returns the content of a file in the game's "Texts" folder by its name, with or without the extension, or null if there is no such
    /// file.
    /// </summary>
    public static byte[]? GetTextAsset(string name)
    {
        if (_textAssets.TryGetValue(name, out var known))
            return known;
        var folder = Path.Combine(App.Platform.ContentFolder, "Texts");
        var path = Path.Combine(folder, name);
        // Under Wine, a search for "name.*" finds nothing, so all files are listed and their names are compared here.
        if (!File.Exists(path) && Directory.Exists(folder))
            path = Directory.EnumerateFiles(folder).FirstOrDefault(file => Path.GetFileNameWithoutExtension(file) == name) ?? path;
        return _textAssets[name] = File.Exists(path) ? File.ReadAllBytes(path) : Missing<byte[]>($"Texts/{name}");
    }

    /// <summary>
    /// Returns the function that creates objects from the template with the given name, or null if there is no such template.
    /// </summary>
    public static Func<SceneObject>? GetPrefab(string name, PrefabType type)
    {
        if (_prefabs.TryGetValue(name, out var known))
            return known;
        var variant = simplifiedPrefabs.Contains(name) && GetTestGroup() > 1 ? "Test/" : "";
        return _prefabs[name] = Templates.Find(variant + name) ?? Missing<Func<SceneObject>>($"Prefabs/{type}/{name}");
    }

    /// <summary>
    /// Creates an object from the template with the given name, or returns null if there is no such template. If
    /// <paramref name="poolable"/> is true, all callers share one object until the game reloads.
    /// </summary>
    public static SceneObject? InstantiatePrefab(string name, PrefabType type, bool poolable = false)
    {
        if (!poolable)
            return GetPrefab(name, type)?.Invoke();
        if (_instantiatedPrefabs.GetValueOrDefault(name).Alive() is { } living)
            return living;
        if (GetPrefab(name, type)?.Invoke() is not { } made)
            return null;
        if (_instantiatedPrefabs.Count == 0 && GameManager.instance is { } game)
            // No need to unsubscribe: the event belongs to the session's GameManager, which is destroyed by the reload.
            game.OnGameRestarted += _instantiatedPrefabs.Clear;
        return _instantiatedPrefabs[name] = made;
    }

    /// <summary>
    /// Returns the skeleton with the given name, or null if it does not exist. A skeleton is a drawing with movable parts, such as an
    /// animal.
    /// </summary>
    /// <param name="isOutline">
    /// Whether to return a white, slightly larger silhouette, which is shown behind the figure as its outline.
    /// </param>
    public static SkeletonData? GetSkeleton(string name, SkeletonType type, bool isOutline = false)
    {
        if (_skeletons.TryGetValue((name, type, isOutline), out var known))
            return known;
        var sheet = Sheet(type);
        var found = sheet?.Names.Contains(name) == true ? sheet.Get(name) : null;
        if (isOutline)
            found = found?.As(Look.Outline);
        return _skeletons[(name, type, isOutline)] =
            found ?? Missing<SkeletonData>($"Skeletons/{type}/{name}_SkeletonData{(isOutline ? "_white" : "")}");
    }

    /// <summary>
    /// Renders skeletons (drawings with movable parts, such as animals) in advance on all processor cores, so that showing them later does
    /// not delay a frame.
    /// </summary>
    /// <param name="pixelsPerUnit">The size at which the figures will be shown, in pixels per unit of the drawing.</param>
    public static Task PrepareSkeletons(IEnumerable<string> names, SkeletonType type, float pixelsPerUnit) =>
        Sheet(type)?.Prepare(names, pixelsPerUnit) ?? Task.CompletedTask;

    public static AudioClip? GetAudio(string name, AudioType type)
    {
        if (_audios.TryGetValue(name, out var known))
            return known;
        try
        {
            if (SoundBook()?.Find(type.ToString(), name) is { } clip)
                return _audios[name] = clip;
        }
        catch (FormatException error)
        {
            Qeltlogger.LogException(error);
        }
        return Missing<AudioClip>($"Sounds/{type}/{name}");
    }

    /// <summary>
    /// Generates all sounds in advance on another thread, so that playing a sound for the first time does not delay a frame.
    /// </summary>
    public static Task PrepareAudios() => SoundBook() is { } book ? Task.Run(book.MakeAll) : Task.CompletedTask;

    public static SpriteSheet? GetSpritesSheet(AtlasName atlasName)
    {
        if (_spriteSheets.TryGetValue(atlasName, out var known))
            return known;
        var folder = ArtFolder(atlasName == AtlasName.gui ? "Gui" : "Ground");
        return Directory.Exists(folder) ? _spriteSheets[atlasName] = new(folder) : Missing<SpriteSheet>($"Images/{atlasName}");
    }

    public static Sprite? GetSprite(string name, AtlasName atlasName)
    {
        if (GetSpritesSheet(atlasName) is not { } sheet)
            return null;
        if (simplifiedSprites.Contains(name) && GetTestGroup() > 1)
            name += "Test";
        foreach (var ending in variants)
            if (name.EndsWith(ending) && !sheet.Names.Contains(name))
                name = name[..^ending.Length];
        if (sheet.Names.Contains(name))
            return sheet.Get(name);
        Qeltlogger.LogWarning($"Sprite {name} Does not exist in Images/{atlasName}.");
        return null;
    }

    /// <summary>
    /// Returns the effect with the given name. The only one is "GreySkeletonMaterial", which makes an image grey. Other names return null.
    /// </summary>
    public static Look? GetMaterial(string name) => name == "GreySkeletonMaterial" ? Look.Grey : null;

    /// <summary>
    /// Returns the player's group in the A/B test of simplified animal images. Players in groups above 1 see the simplified images.
    /// </summary>
    public static int GetTestGroup()
    {
        try
        {
            return ScriptEngine.instance!.EvaluateFormula("simplified_animal_food_test").AsInt;
        }
        catch (Exception exception)
        {
            Qeltlogger.LogWarning($"try evaluate simplified_animal_food_test catch with err: {exception.Message}");
            return 0;
        }
    }

    static SkeletonSheet? Sheet(SkeletonType type)
    {
        if (skeletonSheets.TryGetValue(type, out var known))
            return known;
        var folder = ArtFolder(type == SkeletonType.overlay ? "Overlay" : "Map");
        return skeletonSheets[type] = Directory.Exists(folder) ? new(folder, MotionLibrary.Read(ArtFolder("motions.txt"))) : null;
    }

    /// <summary>Returns the game's sounds, or null if the content folder has none.</summary>
    /// <remarks>They are kept even when the application restarts in the same process, because generating them takes seconds.</remarks>
    static SoundBook? SoundBook()
    {
        var folder = Path.Combine(App.Platform.ContentFolder, "Sounds");
        if (soundBook?.Folder != folder)
            soundBook = Directory.Exists(folder) ? new(folder) : null;
        return soundBook;
    }

    static string ArtFolder(string name) => Path.Combine(App.Platform.ContentFolder, "Art", name);

    static T? Missing<T>(string path) where T : class
    {
        Qeltlogger.LogError($"{path} not found.");
        return null;
    }
}
