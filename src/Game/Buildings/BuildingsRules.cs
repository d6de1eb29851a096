using Pellorin.Map;

namespace Pellorin.Buildings;

/// <summary>The presentation of one kind of thing on the map.</summary>
public class BuildingsRules
{
    public required string name
    {
        get;
        init => type = MapElement.GetType(field = value);
    }

    public MapElement.Type type { get; private init; }

    /// <summary>Kinds of one group stand together in the build menu, and the arrows of their screens lead from one to the next.</summary>
    public int tabGroup { get; init; }

    /// <summary>The kind of reminder when one is built.</summary>
    public string? notifType { get; init; }
}
