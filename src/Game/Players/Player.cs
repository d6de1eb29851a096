namespace Pellorin.Players;

/// <summary>
/// The live state of the loaded player; on a visit, of the one who is visited. The rules read and write its public properties
/// by name, as "_player", and so does the script program: each name is a contract with the server.
/// </summary>
public sealed partial class Player : LoadingStateHandler, IContext
{
    readonly Context context;

    public static Player? instance => Single<Player>.Instance;

    public Player()
    {
        context = new Context(this);
        storage = new StorageBank(this);
    }

    /// <summary>What the player was made from. Much that only one screen needs is read here.</summary>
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
            // The level itself rises when the player has seen it: the rules write it then.
            if (value >= maxXp)
                LevelUp.Raise(handler => handler(this, new(Resource.Type.xp, level + 1, level)));
        }
    }

    public int minXp => _scriptEngine.GetMinXpForPlayerLevel(level);

    /// <summary>The experience that the next level takes.</summary>
    public int maxXp => Ask("@maxXp");

    /// <summary>The celebration of a new level is on the screen.</summary>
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

    /// <summary>The league event that the player takes part in, or the empty text.</summary>
    public string currentEventName { get; set; } = "";

    public int likesReceivedTotal
    {
        get;
        set
        {
            if (field == value)
                return;
            var args = new PlayerEvent.PlayerChangesArgs(Resource.Type.none, value, field);
            OnLikeChanged.Raise(handler => handler(this, args)); // Who asks now gets the old number.
            field = value;
        }
    }

    public int likesReceivedSinceLastLoad { get; set; }

    /// <summary>On a visit: this device's player likes the city.</summary>
    public bool didILikeThisCity { get; set; }

    /// <summary>Seconds since 1970.</summary>
    public int dailyRewardLastCollected { get; set; }

    public int dailyRewardIteration { get; set; }
    public int maxDailyRewardIteration => Ask("@maxDailyRewardIteration");

    /// <summary>In this session.</summary>
    public bool dailyRewardCollected { get; set; }

    public int maxDailyGiftsAvailable => Ask("@maxGiftsLimit");
    public int maxFriendsLimit => Ask("@maxFriendsLimit");

    /// <summary>The highest price in gems that a video pays.</summary>
    public int gemsToReplaceByVideo => Ask("@gemsToReplaceByVideo");

    public int priceMultiplier => Ask("@priceMultiplier");
    public int promotionGroup { get; set; }
    public bool usedInvitationCode { get; set; }
    public int removedExtension { get; set; }

    public StorageBank storage { get; }

    /// <summary>The warehouse's room. The city's buildings make it up, as they do the population.</summary>
    public int storageMaxCapacity { get; set; }

    public int storageCurrentCapacity => storage.sum;
    public StorageManager? storageManager { get; private set; }

    /// <summary>The settings that the server keeps.</summary>
    public ProfileKeyValueManager metadata => ProfileKeyValueManager.instance;

    public BuildingBank buildingCount { get; } = new();

    // What stands in the city, by id.
    public Dictionary<int, Building> buildings { get; } = [];
    public Dictionary<int, Building> obstacles { get; } = [];
    public Dictionary<int, Building> decorations { get; } = [];

    public IReadOnlyList<OrderCharacter> currentOrderCharacters => OrderProvider.Instance?.CurrentOrderCharacters ?? [];

    /// <summary>Absent until the game proper begins.</summary>
    public Tribe? tribe { get; private set; }

    public bool hasTribe => tribe?.tribeData != null;

    /// <summary>The player may act for the tribe.</summary>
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
        var multiplier = await JsScript.Tests.ResourceCountMultiplier.getResourceCountMultiplierAsync();
        resourceCountMultiplier = (int)multiplier.ToNumber();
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
