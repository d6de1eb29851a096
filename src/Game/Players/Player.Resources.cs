namespace Pellorin.Players;

// Every change of gems, money and items passes through this part of the class, which raises an event for it. Nothing here checks whether
// the player has enough.
public partial class Player
{
    int _pearl = -1;
    int _money = -1;

    /// <summary>The number of the player's gems, or -1 until the player's data is loaded.</summary>
    /// <remarks>Only the game rules set this property. The game calls <see cref="AddPearl"/>, which also takes the reason.</remarks>
    public int pearl
    {
        get => _pearl;
        set => AddPearl(value - _pearl, resourceUpdateReason, resourceUpdateNotes);
    }

    /// <summary>The player's money, or -1 until the player's data is loaded.</summary>
    /// <remarks>Only the game rules set this property. The game calls <see cref="AddMoney"/>, which also takes the reason.</remarks>
    public int money
    {
        get => _money;
        set => AddMoney(value - _money, resourceUpdateReason, resourceUpdateNotes);
    }

    /// <summary>The reason that is reported to the analytics services when the game rules change the player's gems or money.</summary>
    /// <remarks>The reason applies until the rules set another one.</remarks>
    public ResourceUpdateEvent resourceUpdateReason { get; set; }

    /// <summary>
    /// A detail, such as the name of an item, that is reported to the analytics services when the game rules change the player's gems or
    /// money.
    /// </summary>
    public string resourceUpdateNotes { get; set; } = "";

    /// <summary>
    /// The factor by which the game multiplies the numbers of stored items before it shows them, for an A/B test of larger numbers.
    /// </summary>
    /// <remarks>0 until the server's JavaScript program has returned the factor. 1 if the program has failed.</remarks>
    public int resourceCountMultiplier { get; private set; }

    public int GetResourceCount(Resource.Type type) => type switch
    {
        Resource.Type.money => money,
        Resource.Type.gem => pearl,
        _ => storage.Count(type),
    };

    /// <summary>Adds gems to the player's account or takes them away, and reports the reason to the analytics services.</summary>
    /// <param name="amount">The number of gems to add. A negative number takes gems away.</param>
    /// <param name="reasonId">A detail of the reason, such as the name of an item.</param>
    public void AddPearl(int amount, ResourceUpdateEvent reasonEvent, string reasonId)
    {
        if (amount == 0)
            return;
        CheckReason(nameof(pearl), reasonEvent);
        _pearl += amount;
        FireResourceChange(Resource.Type.gem, _pearl, _pearl - amount);
        AnalyticController.Instance.LogResourceEvent("Gem", amount, reasonEvent, reasonId);
    }

    /// <summary>Adds to the player's money or takes some away, and reports the reason to the analytics services.</summary>
    /// <param name="amount">The amount to add. A negative amount takes money away.</param>
    /// <param name="reasonId">A detail of the reason, such as the name of an item.</param>
    public void AddMoney(int amount, ResourceUpdateEvent reasonEvent, string reasonId)
    {
        if (amount == 0)
            return;
        CheckReason(nameof(money), reasonEvent);
        // Unlike for gems, the event is raised before the amount changes, so handlers that read the property get the old amount.
        FireResourceChange(Resource.Type.money, _money + amount, _money);
        _money += amount;
        AnalyticController.Instance.LogResourceEvent("Money", amount, reasonEvent, reasonId);
    }

    public void AddResource(Requirement requirement, ResourceUpdateEvent reasonEvent, string reasonId) =>
        Change(requirement.product.type, requirement.count, reasonEvent, reasonId);

    public void RemoveResource(Requirement requirement, ResourceUpdateEvent reasonEvent, string reasonId) =>
        Change(requirement.product.type, -requirement.count, reasonEvent, reasonId);

    /// <summary>Adds items that the player has just bought with gems or received for watching an advert video.</summary>
    public void AddResourceGainedWithGem(Requirement requirement, ResourceUpdateEvent reasonEvent, string reasonId) =>
        ChangeCount(requirement.product.type, requirement.count, reasonEvent, reasonId);

    public void FireResourceChange(Resource.Type type, int newValue, int oldValue) =>
        App.MainThread.Run(() => ResourceChange.Raise(handler => handler(this, new(type, newValue, oldValue))));

    public bool IsResourceCountMultiplierLoaded() => resourceCountMultiplier != 0;

    /// <summary>Returns the factor by which the game multiplies the number of items of the given type before it shows the number.</summary>
    /// <remarks>1 for types that the warehouse does not store.</remarks>
    public int GetResourceMultiplier(Resource.Type type) => type.isStorageResource ? resourceCountMultiplier : 1;

    public int GetResourceMultiplier(Requirement requirement) => GetResourceMultiplier(requirement.product.type);

    /// <summary>Adds or removes items of any type, and raises an event for the change.</summary>
    /// <remarks>
    /// The event is raised twice for types that are counted in the warehouse, because <see cref="StorageBank"/> raises it as well. Other
    /// types rely on this method.
    /// </remarks>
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
