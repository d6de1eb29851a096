using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.PlatformServices;

/// <summary>Signs the player in with the platform's account.</summary>
public sealed class SocialManager : LoadingStateHandler
{
    public static SocialManager? instance => Single<SocialManager>.Instance;
}
