using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Players;
using Pellorin.Ui;

namespace Pellorin.Store;

/// <summary>The store's catalogue, and the one place where gems are spent.</summary>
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

    public bool HasEnoughGems(int gemCount) => _player.pearl >= gemCount;

    /// <summary>Takes gems. Without enough of them the player finds himself in the store.</summary>
    public bool TryToConsumeGem(int gemCount, Player.ResourceUpdateEvent reasonEvent, string reasonId)
    {
        if (!HasEnoughGems(gemCount))
        {
            _navigator.Push(Navigator.ScreenType.purchase, new("NotEnoughGemsForRequirements"));
            _popupManager.RemoveAll();
            return false;
        }
        _player.AddPearl(-gemCount, reasonEvent, reasonId);
        if (gemCount != 0)
            _player.UpdateGemGUI(true);
        return true;
    }
}
