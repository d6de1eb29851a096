namespace Pellorin.Players;

/// <summary>The player whose city is loaded: the user of this device, or the owner of the city during a visit.</summary>
/// <remarks>
/// The game rules (as <c>_player</c>) and its JavaScript program read and write the public properties by name, so a property must not be
/// renamed.
/// </remarks>
public sealed partial class Player : LoadingStateHandler, IContext
{
    readonly Context context;

    public static Player? instance => Single<Player>.Instance;

    public Player()
    {
        context = new Context(this);
        storage = new StorageBank(this);
    }

    /// <summary>The data about this player that the server sent at log-in.</summary>
    /// <remarks>Screens read rarely needed values directly from it.</remarks>
    public LoadData loadedData { get; private set; } = new();

    public long id { get; private set; }

    public string playerName
    {
        get;
        set
        {
            field = value;
            OnPlayerNameChange.Raise(handler => handler());
        }
    } = "";

    public string region { get; private set; } = "";
    public string? countryCode { get; set; }
    public int level { get; set; }

    public int xp
    {
        get;
        set
        {
            if (field == value)
                return;
            var old = field;
            field = value;
            XpChange.Raise(handler => handler(this, new(Resource.Type.xp, value, old)));
            // The level itself does not change here: the tutorial raises it when the celebration of the new level starts.
            if (value >= maxXp)
                LevelUp.Raise(handler => handler(this, new(Resource.Type.xp, level + 1, level)));
        }
    }

    public int minXp => _scriptEngine.GetMinXpForPlayerLevel(level);

    /// <summary>The total experience that the player needs to reach the next level.</summary>
    public int maxXp => Ask("@maxXp");

    /// <summary>Whether the celebration of the player's new level is in progress.</summary>
    /// <remarks>Always false at present, because no code sets it to true.</remarks>
    public bool inLevelUpAnimation { get; set; }

    public int rank
    {
        get;
        set
        {
            if (field == value)
                return;
            var old = field;
            field = value;
            RankChange.Raise(handler => handler(this, new(Resource.Type.none, value, old)));
        }
    }

    public int population { get; set; }
    public int point { get; set; }
    public int leaguePoints { get; set; }
    public int leagueReachPoint { get; set; }
    public int currentLeague { get; set; }

    /// <summary>The name of the competition, such as the sky cup, for which the player has signed up, or an empty string.</summary>
    public string currentEventName { get; set; } = "";

    public int likesReceivedTotal
    {
        get;
        set
        {
            if (field == value)
                return;
            var args = new PlayerEvent.PlayerChangesArgs(Resource.Type.none, value, field);
            // The event is raised before the value changes, so handlers that read the property get the old number.
            OnLikeChanged.Raise(handler => handler(this, args));
            field = value;
        }
    }

    public int likesReceivedSinceLastLoad { get; set; }

    /// <summary>Whether the user of this device likes the city that the user is visiting.</summary>
    public bool didILikeThisCity { get; set; }

    /// <summary>The time at which the player last collected the daily present, in seconds since 1970.</summary>
    /// <remarks>The next present is available 24 hours later.</remarks>
    public int dailyRewardLastCollected { get; set; }

    public int dailyRewardIteration { get; set; }
    public int maxDailyRewardIteration => Ask("@maxDailyRewardIteration");

    /// <summary>Whether the player has collected the daily present in this session.</summary>
    public bool dailyRewardCollected { get; set; }

    public int maxDailyGiftsAvailable => Ask("@maxGiftsLimit");
    public int maxFriendsLimit => Ask("@maxFriendsLimit");

    /// <summary>The highest price in gems that the player can replace by watching an advert video.</summary>
    public int gemsToReplaceByVideo => Ask("@gemsToReplaceByVideo");

    public int priceMultiplier => Ask("@priceMultiplier");
    public int promotionGroup { get; set; }
    public bool usedInvitationCode { get; set; }
    public int removedExtension { get; set; }

    public StorageBank storage { get; }

    /// <summary>The number of items that fit into the player's warehouse.</summary>
    /// <remarks>
    /// Calculated from the city's warehouse at the start of a session. The game rules increase it when the player opens an upgraded
    /// warehouse.
    /// </remarks>
    public int storageMaxCapacity { get; set; }

    public int storageCurrentCapacity => storage.sum;
    public StorageManager? storageManager { get; private set; }

    /// <summary>The player's settings that are stored on the server, so that they are the same on all devices.</summary>
    public ProfileKeyValueManager metadata => ProfileKeyValueManager.instance;

    public BuildingBank buildingCount { get; } = new();

    // All buildings in the city by their ids, including decorations and land for sale. Of the player's own land, only the last created
    // square is included, because all squares have the id 0. The other two dictionaries are always empty.
    public Dictionary<int, Building> buildings { get; } = [];
    public Dictionary<int, Building> obstacles { get; } = [];
    public Dictionary<int, Building> decorations { get; } = [];

    public IReadOnlyList<OrderCharacter> currentOrderCharacters => OrderProvider.Instance?.CurrentOrderCharacters ?? [];

    /// <summary>The player's tribe, which is a group of players who help each other.</summary>
    /// <remarks>Null until the loading page has closed. To find out whether the player is in a tribe, use <see cref="hasTribe"/>.</remarks>
    public Tribe? tribe { get; private set; }

    public bool hasTribe => tribe?.tribeData != null;

    /// <summary>Whether the player may make decisions for the tribe, as its creator or as an elder.</summary>
    public bool iAmTribeAuthority
    {
        get
        {
            if (tribe?.tribeData is not { } data)
                return false;
            if (data.Members is not { } members)
            {
                Qeltlogger.LogWarning("tibe data is null during authority check!");
                return false;
            }
            var me = members.Find(member => member.Name == playerName);
            return (Tribe.TribeRole?)me?.TribeRole is Tribe.TribeRole.ELDER or Tribe.TribeRole.CREATOR;
        }
    }

    public bool IsItMyTribe(long tribeId) => tribe?.tribeData?.Id == tribeId;

    public bool IsEligableToSendRequesetTribeMember(long toSendRequestTribeId) => !IsItMyTribe(toSendRequestTribeId);

    public Variant getVariable(string varName) => context.getVariable(varName);

    public void setVariable(string varName, Variant value)
    {
        if (varName == nameof(resourceUpdateReason))
            resourceUpdateReason = Enum.TryParse<ResourceUpdateEvent>(value.AsString, ignoreCase: true, out var reason)
                ? reason
                : ResourceUpdateEvent.Unknown;
        else
            context.setVariable(varName, value);
    }

    protected override Task OnCreated()
    {
        if (NetworkManager.instance is { } network)
            network.EventsReceived += NetworkManager_EventsReceivedHandler;
        return base.OnCreated();
    }

    protected override async Task OnSceneLoaded()
    {
        try
        {
            var multiplier = await JsScript.Tests.ResourceCountMultiplier.getResourceCountMultiplierAsync();
            resourceCountMultiplier = (int)multiplier.ToNumber();
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"The server's program gave no resource count multiplier: {error.Message}");
            resourceCountMultiplier = 1; // With the initial factor 0, the warehouse would look empty.
        }
        Qeltlogger.LogInfoFormat("Resource count multiplier: {0}", resourceCountMultiplier);
    }

    protected override Task OnLoaderKilled()
    {
        tribe = new Tribe();
        storageManager = new StorageManager();
        AutoLogUploader.Init();
        return Task.CompletedTask;
    }

    void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args)
    {
        if (args.data is { Rank: > 0 } data)
            rank = data.Rank;
    }

    static int Ask(string fact) => _scriptEngine.GetVariable(fact, new("player")).AsInt;
}
