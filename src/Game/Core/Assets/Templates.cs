namespace Pellorin.Core;

/// <summary>The registry of all object templates. It maps the name of a template to the function that creates the object.</summary>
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
    /// Registers a function for all template names that match a pattern with an asterisk. The function receives the part that the asterisk
    /// replaces: for "Factory*Prefab" and the name "FactorybakeryPrefab", it receives "bakery".
    /// </summary>
    public static void Add(string pattern, Func<string, SceneObject> build)
    {
        var star = pattern.IndexOf('*');
        families.Add((pattern[..star], pattern[(star + 1)..], build));
        families.Sort((one, other) => (other.Start.Length + other.End.Length).CompareTo(one.Start.Length + one.End.Length));
    }

    /// <summary>
    /// Returns the function that creates the object with the given template name, or null if the name is unknown. Exact names take
    /// precedence over patterns, and longer patterns over shorter ones.
    /// </summary>
    public static Func<SceneObject>? Find(string name)
    {
        if (byName.TryGetValue(name, out var build))
            return build;
        var (start, end, buildMember) = families.Find(family =>
            name.Length > family.Start.Length + family.End.Length && name.StartsWith(family.Start) && name.EndsWith(family.End));
        return buildMember == null ? null : () => buildMember(name[start.Length..^end.Length]);
    }
}
