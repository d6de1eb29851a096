namespace Pellorin.Buildings;

/// <summary>A building that produces items: a field, an animal or a laboratory.</summary>
/// <remarks>
/// A field or an animal has one production slot. A laboratory has a queue, and a shelf for finished items. The slots are stored in the two
/// lists of <see cref="data"/>. The other properties about the factory's items are calculated from these lists.
/// </remarks>
public partial class Factory2 : Building
{
    FactoryEvent.WorkingStateChangeHandler? workingStateChange;

    /// <summary>Raised when the items in the factory's queue, in production or on its shelf may have changed.</summary>
    public event FactoryEvent.DataUpdateHandler? DataUpdate;

    /// <summary>Raised when an item is finished but the factory's shelf has no space for it.</summary>
    public event FactoryEvent.StorageFullHandler? StorageIsFull;

    /// <summary>Raised when the factory becomes idle, busy or ready to collect from.</summary>
    /// <remarks>While the factory is busy, also raised when its queue or shelf changes.</remarks>
    public event FactoryEvent.WorkingStateChangeHandler? WorkingStateChange
    {
        add => Subscribers.AddOnce(ref workingStateChange, value);
        remove => Subscribers.Remove(ref workingStateChange, value);
    }

    public FactoryData? data { get; private set; }

    /// <summary>The item that the factory is producing, or null if the factory is idle.</summary>
    /// <remarks>A finished item stays here while it waits for space on the shelf.</remarks>
    public Producer? producer { get; private set; }

    /// <summary>The slots of the factory's queue, as the factory's screen shows them.</summary>
    /// <remarks>First the waiting items in their order, then free slots, then a slot that the player can buy.</remarks>
    public List<FactorySlot> productLine { get; private set; } = [];

    /// <summary>The slots on the factory's shelf for finished items, as the factory's screen shows them.</summary>
    /// <remarks>After the slots with finished items and the free ones comes a slot that the player can buy.</remarks>
    public List<FactorySlot> storage { get; private set; } = [];

    public FactoryProduct.State workingState
    {
        get
        {
            if (data?.ProductLine == null)
            {
                Qeltlogger.LogWarning("workingState is null");
                return FactoryProduct.State.wait;
            }
            var now = TimeManagerCore.UtcNowTimestamp;
            return data.ProductLine.Exists(slot => slot.Status == (int)FactoryProduct.State.busy && slot.FinishTime > now)
                ? FactoryProduct.State.busy
                : data.StorageLine.Exists(slot => slot.Status == (int)FactoryProduct.State.storageReady)
                    ? FactoryProduct.State.ready
                    : FactoryProduct.State.wait;
        }
    }

    /// <summary>The maximum number of production slots that the factory can have, including the slot of the item in production.</summary>
    public int maxQueues { get => field == -1 ? field = GetVariable(nameof(maxQueues)).AsInt : field; } = -1;

    /// <summary>The maximum number of slots for finished items that the factory can have.</summary>
    public int maxStorage { get => field == -1 ? field = GetVariable(nameof(maxStorage)).AsInt : field; } = -1;

    /// <summary>The number of items that the player gets from one finished production.</summary>
    public int collectableCount { get; private set; }

    /// <summary>All products that this type of factory can make, including those that the player has not unlocked yet.</summary>
    public List<Product> allProducts =>
        field ??= [.. GetVariable("availableProducts").AsMap!.Values.Select(name => new Product(name.AsString))];

    /// <summary>
    /// The products that the player can order from the factory now, followed by the next product that a higher player level will unlock.
    /// </summary>
    public List<Product> availableProducts
    {
        get
        {
            if (offer.Level != _player.level)
            {
                var open = allProducts.TakeWhile(product => !product.locked).Count();
                offer = (_player.level, [.. allProducts.Take(open + 1).Select(product => new Product(product.type))]);
            }
            return offer.Products;
        }
    }

    /// <summary>Whether the factory is an animal that the player feeds.</summary>
    /// <remarks>An animal has one production slot and only one available product.</remarks>
    public bool isAnimal => maxQueues == 1 && IsInFarmingTest && availableProducts.Count == 1;

    internal bool IsInFarmingTest => abTestGroup == 1;

    (int Level, List<Product> Products) offer = (-1, []);
    int abTestGroup;

    public void Init(FactoryData factoryData)
    {
        data = factoryData;
        Init(factoryData.BaseData);
        SetUp();
    }

    public override bool CreateFromMenu(string factoryName)
    {
        var isPlaced = base.CreateFromMenu(factoryName);
        data = new() { BaseData = buildingData!, ProductLine = [], StorageLine = [] };
        while (data.ProductLine.Count < GetVariable("queueLimit").AsInt)
            AddQueueSlot();
        while (data.StorageLine.Count < GetVariable("storageLimit").AsInt)
            AddStorageSlot();
        SetUp();
        return isPlaced;
    }

    /// <summary>Selects the factory, for example after a tap or a long press. Also opens its screen, except after a long press.</summary>
    /// <remarks>First collects a finished item where the rules allow that. Busy fields and animals have no screen.</remarks>
    public override bool Select(bool holdSelect)
    {
        FinishIfDue();
        if (!base.Select(holdSelect))
            return false;
        if (isStationary)
            return true;
        if (maxQueues != 1)
        {
            _navigator.Push(Navigator.ScreenType.factoryqueued, new(this, null));
            return true;
        }
        if (state != State.normal || workingState == FactoryProduct.State.busy)
            return false;
        if (workingState == FactoryProduct.State.ready && GetVariable("single").AsBool && !CollectAtOnce())
            return true;
        _navigator.Push(Navigator.ScreenType.factorysingle, new(this, null));
        return true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        producer?.Close();
    }

    void SetUp()
    {
        try
        {
            abTestGroup = _scriptEngine.EvaluateFormula("farming_test_01").AsInt;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"farming_test_01 failed: {error}");
        }
        RefreshLists();
    }

    bool CollectAtOnce()
    {
        var (product, xp) = (storage[0].product!, _player.xp);
        var count = Collect(0);
        if (count < 1)
            return false;
        _soundManager.Play(assetRules?.collectSFX, ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: false, normalize: true);
        GUIAnimator.AchieveOneByOne(product.type, count, Transform.Position, 1.5f, is3D: true);
        GUIAnimator.AchieveOneByOne(Resource.Type.xp, _player.xp - xp, Transform.Position, 1.5f, 0.1f, is3D: true);
        return true;
    }
}
