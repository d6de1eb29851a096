namespace Pellorin.Core;

/// <summary>
/// Everything that ships with the game, by name, each loaded once. What is missing is logged and gives null; texts,
/// templates and skeletons are then known as missing.
/// </summary>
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

    /// <summary>The animals that a group of players sees in simpler forms.</summary>
    static readonly string[] simplifiedAnimals = ["deer", "dolphin", "eel", "iguana", "panda", "penguin", "zebra"];

    static readonly HashSet<string> simplifiedSprites = [.. simplifiedAnimals.Select(animal => $"{animal}DNAReq")];
    static readonly HashSet<string> simplifiedPrefabs = [.. simplifiedAnimals.Select(animal => $"FactorySingle{animal}Prefab")];

    /// <summary>
    /// Some views ask for another picture of an item, as "carrotReq", or a simpler one of that. If there is none, its own
    /// serves.
    /// </summary>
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

    /// <summary>A file of the folder "Texts", by its name with or without the ending.</summary>
    public static byte[]? GetTextAsset(string name)
    {
        if (_textAssets.TryGetValue(name, out var known))
            return known;
        var folder = Path.Combine(App.Platform.ContentFolder, "Texts");
        var path = Path.Combine(folder, name);
        if (!File.Exists(path) && Directory.Exists(folder)) // the pattern "name.*" finds nothing under Wine
            path = Directory.EnumerateFiles(folder).FirstOrDefault(file => Path.GetFileNameWithoutExtension(file) == name) ?? path;
        return _textAssets[name] = File.Exists(path) ? File.ReadAllBytes(path) : Missing<byte[]>($"Texts/{name}");
    }

    /// <summary>What builds a new object of this template.</summary>
    public static Func<SceneObject>? GetPrefab(string name, PrefabType type)
    {
        if (_prefabs.TryGetValue(name, out var known))
            return known;
        var variant = simplifiedPrefabs.Contains(name) && GetTestGroup() > 1 ? "Test/" : "";
        return _prefabs[name] = Templates.Find(variant + name) ?? Missing<Func<SceneObject>>($"Prefabs/{type}/{name}");
    }

    /// <summary>A new object, or, if it is poolable, the one that lives until the game restarts.</summary>
    public static SceneObject? InstantiatePrefab(string name, PrefabType type, bool poolable = false)
    {
        if (!poolable)
            return GetPrefab(name, type)?.Invoke();
        if (_instantiatedPrefabs.GetValueOrDefault(name).Alive() is { } living)
            return living;
        if (GetPrefab(name, type)?.Invoke() is not { } made)
            return null;
        if (_instantiatedPrefabs.Count == 0 && GameManager.instance is { } game)
            game.OnGameRestarted += _instantiatedPrefabs.Clear; // it goes with that game's manager
        return _instantiatedPrefabs[name] = made;
    }

    /// <summary>The outline is a white shape, a little larger, to be shown below the skeleton.</summary>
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

    /// <summary>Draws skeletons ahead on all cores, so that showing them later holds up no frame.</summary>
    /// <param name="pixelsPerUnit">How large they will be.</param>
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

    /// <summary>Makes all sounds ahead on another thread, so that the first use of one holds up no frame.</summary>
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

    /// <summary>A way to show pictures, or null for an unknown one.</summary>
    public static Look? GetMaterial(string name) => name == "GreySkeletonMaterial" ? Look.Grey : null;

    /// <summary>Above 1 for the players who see simplified animals.</summary>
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

    /// <summary>It outlives even a new start, since its sounds take seconds to make.</summary>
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
