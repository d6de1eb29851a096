namespace Pellorin.Core;

/// <summary>
/// The one registry of all templates: a name leads to what builds the object. A name with a star stands for a whole family,
/// and its builder gets what takes the star's place: with "Factory*Prefab" it builds "FactorybakeryPrefab" as "bakery".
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

    public static void Add(string pattern, Func<string, SceneObject> build)
    {
        var star = pattern.IndexOf('*');
        families.Add((pattern[..star], pattern[(star + 1)..], build));
        families.Sort((one, other) => (other.Start.Length + other.End.Length).CompareTo(one.Start.Length + one.End.Length));
    }

    /// <summary>Whole names go before families, longer patterns before shorter ones.</summary>
    public static Func<SceneObject>? Find(string name)
    {
        if (byName.TryGetValue(name, out var build))
            return build;
        var (start, end, buildMember) = families.Find(family =>
            name.Length > family.Start.Length + family.End.Length && name.StartsWith(family.Start) && name.EndsWith(family.End));
        return buildMember == null ? null : () => buildMember(name[start.Length..^end.Length]);
    }
}
