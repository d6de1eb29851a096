namespace Pellorin.Core;

/// <summary>
/// Maps the names of all object templates, such as those of buildings and popups, to the functions that create the objects.
/// </summary>
public static class Templates
{
    static readonly Dictionary<string, Func<SceneObject>> byName = [];
    static readonly List<(string Start, string End, Func<string, SceneObject> Build)> families = [];

    static Templates() => App.Starting += () =>
    {
        byName.Clear();
        families.Clear();
    };

    public static void Add(string name, Func<SceneObject> build) => byName.Add(name, build);

    /// <summary>
    /// Registers a function that creates the objects for all template names that match a pattern, such as "Factory*Prefab".
    /// </summary>
    /// <remarks>
    /// The function receives the part that the asterisk replaces: for the name "FactorybakeryPrefab", it receives "bakery".
    /// </remarks>
    public static void Add(string pattern, Func<string, SceneObject> build)
    {
        var star = pattern.IndexOf('*');
        families.Add((pattern[..star], pattern[(star + 1)..], build));
        families.Sort((one, other) => (other.Start.Length + other.End.Length).CompareTo(one.Start.Length + one.End.Length));
    }

    /// <summary>
    /// Returns the function that creates objects from the template with the given name, or null if there is no such template.
    /// </summary>
    /// <remarks>Exact names take precedence over patterns, and longer patterns over shorter ones.</remarks>
    public static Func<SceneObject>? Find(string name)
    {
        if (byName.TryGetValue(name, out var build))
            return build;
        var (start, end, buildMember) = families.Find(family =>
            name.Length > family.Start.Length + family.End.Length && name.StartsWith(family.Start) && name.EndsWith(family.End));
        return buildMember == null ? null : () => buildMember(name[start.Length..^end.Length]);
    }
}
