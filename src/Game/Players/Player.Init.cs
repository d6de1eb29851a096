namespace Pellorin.Players;

// Fills the player's state from the data that the server sends at log-in.
public partial class Player
{
    /// <summary>The item types that <see cref="StorageBank"/> counts, as ranges of their numbers.</summary>
    /// <remarks>The ranges contain products, building materials with caravan boosts, and tokens. The end of a range is excluded.</remarks>
    static readonly (int From, int To)[] storedTypeRanges = [(600, 800), (400, 500), (2000, 3000)];

    /// <summary>Fills the player's state from the data that the server has sent at log-in.</summary>
    /// <returns>False if the data was incomplete. The player is then only partly initialized, and the game must not start.</returns>
    /// <remarks>Called once in a session.</remarks>
    public bool Init(LoadData loadedData)
    {
        this.loadedData = loadedData;
        id = loadedData.Id;
        playerName = loadedData.Name;
        (_pearl, _money, level) = (loadedData.Pearl, loadedData.Money, loadedData.Level);
        region = loadedData.Region ?? "";
        countryCode = loadedData.CountryCode;
        xp = loadedData.Xp;
        rank = loadedData.Rank;
        dailyRewardIteration = loadedData.DailyRewardIteration;
        dailyRewardLastCollected = loadedData.DailyRewardLastCollected;
        likesReceivedTotal = loadedData.LikesReceivedTotal;
        likesReceivedSinceLastLoad = loadedData.LikesReceivedSinceLastLoad;
        didILikeThisCity = loadedData.DidILikeThisCity;
        leaguePoints = loadedData.LeaguePoints;
        currentLeague = loadedData.CurrentLeague;
        currentEventName = loadedData.CurrentEventName ?? "";
        promotionGroup = loadedData.PromotionGroup;
        usedInvitationCode = loadedData.UsedInvitationCode;
        removedExtension = loadedData.RemovedExtension;

        if (loadedData.SettingsData is not { IsFilled: true, SettingsData: { } settings, Count: var count }
            || count != 0 && settings.Count == 0)
        {
            Qeltlogger.LogError("The settings data is null or empty!");
            return false;
        }
        metadata.LoadProfileKeyValueDataHandler(settings);

        foreach (var (from, to) in storedTypeRanges)
            foreach (var type in Resource.GetTypeRange(from, to))
                storage.Add(type, 0);
        foreach (var (type, stored) in loadedData.Storage)
            storage.Increase((Resource.Type)type, stored);
        foreach (var rules in _appController.assetsData.buildings)
            buildingCount.Add(rules.type, 0);
        InitOrders(loadedData.Orders);
        LoadComplete.Raise(handler => handler(this, null));
        if (!AppController.MAP_VISIT)
            PersistanceScript.Instance.LastSequenceNumber = loadedData.LastSequenceNumber;
        return true;
    }

    public void InitOrders(List<OrderData>? orders)
    {
        if (orders is { Count: > 0 })
            OrderProvider.Instance!.UpdateOrders(orders).LogFailure(this);
    }
}
