using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Social;

/// <summary>The cooperative event of the tribe.</summary>
public sealed class CoopManager : LoadingStateHandler
{
    public static CoopManager? instance => Single<CoopManager>.Instance;
}
