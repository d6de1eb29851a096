using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Store;

/// <summary>Rewarded adverts.</summary>
public sealed class AdsManager : LoadingStateHandler
{
    public static AdsManager? Instance => Single<AdsManager>.Instance;
}
