using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Store;

/// <summary>Purchases with real money.</summary>
public sealed class PurchaseManager : LoadingStateHandler
{
    public static PurchaseManager? instance => Single<PurchaseManager>.Instance;
}
