namespace Pellorin.Players;

// Gems, money and items: every change goes through here and is announced. Nothing here asks whether the player has enough.
public partial class Player
{
    int _pearl = -1;
    int _money = -1;

    /// <summary>Gems; -1 until the player is loaded. Only the rules set it: the game calls <see cref="AddPearl"/> and says why.</summary>
    public int pearl
    {
        get => _pearl;
        set => AddPearl(value - _pearl, resourceUpdateReason, resourceUpdateNotes);
    }

    /// <summary>-1 until the player is loaded. Only the rules set it: the game calls <see cref="AddMoney"/> and says why.</summary>
    public int money
    {
        get => _money;
        set => AddMoney(value - _money, resourceUpdateReason, resourceUpdateNotes);
    }

    /// <summary>The reason of the changes that the rules make, until they give another one.</summary>
    public ResourceUpdateEvent resourceUpdateReason { get; set; }

    /// <summary>What the reason refers to, such as an item.</summary>
    public string resourceUpdateNotes { get; set; } = "";

    /// <summary>What counts of stored items are shown multiplied by. 0 until the script program has told it.</summary>
    public int resourceCountMultiplier { get; private set; }

    public int GetResourceCount(Resource.Type type) => type switch
    {
        Resource.Type.money => money,
        Resource.Type.gem => pearl,
        _ => storage.Count(type),
    };

    /// <param name="amount">Negative to take gems.</param>
    public void AddPearl(int amount, ResourceUpdateEvent reasonEvent, string reasonId)
    {
        if (amount == 0)
            return;
        CheckReason(nameof(pearl), reasonEvent);
        _pearl += amount;
        FireResourceChange(Resource.Type.gem, _pearl, _pearl - amount);
        AnalyticController.Instance.LogResourceEvent("Gem", amount, reasonEvent, reasonId);
    }

    /// <param name="amount">Negative to take money.</param>
    public void AddMoney(int amount, ResourceUpdateEvent reasonEvent, string reasonId)
    {
        if (amount == 0)
            return;
        CheckReason(nameof(money), reasonEvent);
        FireResourceChange(Resource.Type.money, _money + amount, _money); // Unlike for gems, who asks now gets the old amount.
        _money += amount;
        AnalyticController.Instance.LogResourceEvent("Money", amount, reasonEvent, reasonId);
    }

    public void AddResource(Requirement requirement, ResourceUpdateEvent reasonEvent, string reasonId) =>
        Change(requirement.product.type, requirement.count, reasonEvent, reasonId);

    public void RemoveResource(Requirement requirement, ResourceUpdateEvent reasonEvent, string reasonId) =>
        Change(requirement.product.type, -requirement.count, reasonEvent, reasonId);

    /// <summary>Adds items that were just bought with gems or with a video.</summary>
    public void AddResourceGainedWithGem(Requirement requirement, ResourceUpdateEvent reasonEvent, string reasonId) =>
        ChangeCount(requirement.product.type, requirement.count, reasonEvent, reasonId);

    public void FireResourceChange(Resource.Type type, int newValue, int oldValue) =>
        App.MainThread.Run(() => ResourceChange.Raise(handler => handler(this, new(type, newValue, oldValue))));

    public bool IsResourceCountMultiplierLoaded() => resourceCountMultiplier != 0;

    /// <summary>What a count of that kind is shown multiplied by.</summary>
    public int GetResourceMultiplier(Resource.Type type) => type.isStorageResource ? resourceCountMultiplier : 1;

    public int GetResourceMultiplier(Requirement requirement) => GetResourceMultiplier(requirement.product.type);

    /// <summary>Stored items announce their change twice: the bank does it, and then this, which knows of uncounted kinds, too.</summary>
    void Change(Resource.Type type, int amount, ResourceUpdateEvent reasonEvent, string reasonId)
    {
        ChangeCount(type, amount, reasonEvent, reasonId);
        if (type is not (Resource.Type.money or Resource.Type.gem))
            FireResourceChange(type, storage.Count(type), storage.Count(type) - amount);
    }

    void ChangeCount(Resource.Type type, int amount, ResourceUpdateEvent reasonEvent, string reasonId)
    {
        if (type == Resource.Type.money)
            AddMoney(amount, reasonEvent, reasonId);
        else if (type == Resource.Type.gem)
            AddPearl(amount, reasonEvent, reasonId);
        else
            storage.Increase(type, amount);
    }

    static void CheckReason(string counter, ResourceUpdateEvent reason)
    {
        if (reason is ResourceUpdateEvent.NotSet or ResourceUpdateEvent.Unknown)
            Qeltlogger.LogErrorFormat("Trying to update variable '{0}', but 'reasonEvent' is {1}.", counter, reason);
    }
}
