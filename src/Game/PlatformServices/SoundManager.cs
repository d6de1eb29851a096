using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.PlatformServices;

/// <summary>Music and sound effects.</summary>
public sealed class SoundManager : LoadingStateHandler
{
    public static SoundManager? instance => Single<SoundManager>.Instance;
}
