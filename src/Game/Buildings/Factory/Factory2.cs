namespace Pellorin.Buildings;

/// <summary>
/// A building that turns items into others: a field or an animal with one place, or a laboratory with a queue and a shelf. The
/// two lists of <see cref="data"/> are the truth; all else here is a view of them.
/// </summary>
public partial class Factory2 : Building
{
    FactoryEvent.WorkingStateChangeHandler? workingStateChange;

    /// <summary>Something here may have changed: the queue, the shelf or the item that is being made.</summary>
    public event FactoryEvent.DataUpdateHandler? DataUpdate;

    /// <summary>An item is finished and finds no room.</summary>
    public event FactoryEvent.StorageFullHandler? StorageIsFull;

    /// <summary>The state has changed, or it is busy and something else has.</summary>
    public event FactoryEvent.WorkingStateChangeHandler? WorkingStateChange
    {
        add => Subscribers.AddOnce(ref workingStateChange, value);
        remove => Subscribers.Remove(ref workingStateChange, value);
    }

    public FactoryData? data { get; private set; }

    /// <summary>The item that is being made, or waits for room on the shelf.</summary>
    public Producer? producer { get; private set; }

    /// <summary>The queue behind the producer, in its order; then free places, and one that can be bought.</summary>
    public List<FactorySlot> productLine { get; private set; } = [];

    /// <summary>The shelf, and one place that can be bought.</summary>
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
            return data.ProductLine.Exists(place => place.Status == (int)FactoryProduct.State.busy && place.FinishTime > now)
                ? FactoryProduct.State.busy
                : data.StorageLine.Exists(place => place.Status == (int)FactoryProduct.State.storageReady)
                    ? FactoryProduct.State.ready
                    : FactoryProduct.State.wait;
        }
    }

    /// <summary>The places for work that it can have at most, the one of the running item included.</summary>
    public int maxQueues { get => field == -1 ? field = GetVariable(nameof(maxQueues)).AsInt : field; } = -1;

    /// <summary>The places on the shelf that it can have at most.</summary>
    public int maxStorage { get => field == -1 ? field = GetVariable(nameof(maxStorage)).AsInt : field; } = -1;

    /// <summary>How many items one piece of work yields.</summary>
    public int collectableCount { get; private set; }

    /// <summary>All that this kind ever makes.</summary>
    public List<Product> allProducts => field ??= [.. GetVariable("availableProducts").AsMap!.Values.Select(name => new Product(name.AsString))];

    /// <summary>What it offers now, and the next item that the player will unlock.</summary>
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

    /// <summary>It is fed, and knows one thing to do with that.</summary>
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
            AddQueuePlace();
        while (data.StorageLine.Count < GetVariable("storageLimit").AsInt)
            AddStoragePlace();
        SetUp();
        return isPlaced;
    }

    /// <summary>A tap collects from what has one place, and opens the screen.</summary>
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
        GUIAnimator.AchieveOneByOne(product.type, count, Transform.Position, 1.5f, is3D: true);
        GUIAnimator.AchieveOneByOne(Resource.Type.xp, _player.xp - xp, Transform.Position, 1.5f, 0.1f, is3D: true);
        return true;
    }
}
