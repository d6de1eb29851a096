using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Map;

/// <summary>The tile grid of the city.</summary>
public sealed class TileManager2 : DravelObject
{
    public static TileManager2? instance => Single<TileManager2>.Instance;
}
