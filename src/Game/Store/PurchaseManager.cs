using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Store;

/// <summary>Purchases with real money. Until packs are loaded, nothing is on sale.</summary>
public sealed class PurchaseManager : LoadingStateHandler
{
    readonly TaskCompletionSource<bool> packsInitialization = new();
    Events.TimeChangeHandler? specialTimeChange;

    public static PurchaseManager? instance => Single<PurchaseManager>.Instance;

    /// <summary>Once a second while a sale runs. The offset is what is left of it, in seconds.</summary>
    public event Events.TimeChangeHandler? SpecialTimeChange
    {
        add => Subscribers.AddOnce(ref specialTimeChange, value);
        remove => Subscribers.Remove(ref specialTimeChange, value);
    }

    /// <summary>The store knows its packs, or false: it has failed to load them. On a visit this never ends.</summary>
    public Task<bool> WaitForPacksInitialization => packsInitialization.Task;

    /// <summary>Whether a sale runs.</summary>
    public Task<bool> InSpecialSelling() => Task.FromResult(false);

    /// <summary>The most that a pack gives on top, in percent.</summary>
    public Task<float> GetHighestBonusRate() => Task.FromResult(0f);
}
