using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Map;

/// <summary>Moves and zooms the camera over the city.</summary>
public sealed class CameraPan : LoadingStateHandler
{
    public static CameraPan? instance => Single<CameraPan>.Instance;

    /// <summary>Rises from the city before a journey to another one.</summary>
    public void ZoomOutLoadAnimation()
    {
    }
}
