using Pellorin.Core;

namespace Pellorin.Map;

/// <summary>A thing on the city's map.</summary>
public abstract partial class MapElement : DravelObject
{
    public Type type { get; protected set; } = Type.none;
}
