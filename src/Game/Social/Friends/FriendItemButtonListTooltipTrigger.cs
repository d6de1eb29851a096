using System.Net;
using static Pellorin.Social.ListButtonData.Type;

namespace Pellorin.Social;

/// <summary>
/// Opens a menu beside another player's row in a list, with actions such as sending a gift or visiting the player's city.
/// </summary>
/// <remarks>The actions depend on the relation between the two players, such as friends or members of the same tribe.</remarks>
public class FriendItemButtonListTooltipTrigger : ButtonListTooltipTrigger
{
    public delegate void ToolTipSelectResult(TribeBaseView.Type type, object data);

    /// <summary>
    /// The possible menu buttons for each relation between two players. <see cref="IsOffered"/> decides which of them are visible.
    /// </summary>
    static readonly Dictionary<PlayerRelation.Type, ListButtonData.Type[]> buttons = new()
    {
        [PlayerRelation.Type.friend] = [sendGift, removeFriend, playerProfileView, visitMap, tribeInvitation],
        [PlayerRelation.Type.harbor] = [playerProfileView, visitMap, report, addFriend, tribeInvitation],
        [PlayerRelation.Type.liker] = [playerProfileView, visitMap, report, addFriend, tribeInvitation],
        [PlayerRelation.Type.discoveredFriend] = [playerProfileView, visitMap, report, addFriend, tribeInvitation],
        [PlayerRelation.Type.otherTribeMember] = [playerProfileView, visitMap, report, addFriend, tribeInvitation],
        [PlayerRelation.Type.tribeCreator] =
            [playerProfileView, visitMap, report, kickFromTribe, tribeMemberDemote, tribeMemberPromote, addFriend],
        [PlayerRelation.Type.tribeElder] = [playerProfileView, visitMap, kickFromTribe, tribeMemberPromote, addFriend],
        [PlayerRelation.Type.tribeMember] = [playerProfileView, visitMap, report, addFriend],
        [PlayerRelation.Type.ranking] = [visitMap, playerProfileView],
        [PlayerRelation.Type.tribeRanking] = [tribeProfileView],
    };

    readonly Dictionary<ListButtonData.Type, Action<PlayerRecord>> actions;

    static FriendItemButtonListTooltipTrigger() => App.Starting += () => OnToolTipSelectResult = null;

    public FriendItemButtonListTooltipTrigger() => actions = new()
    {
        [addFriend] = AddFriend,
        [removeFriend] = player => SendActionToView(TribeBaseView.Type.none, player),
        [sendGift] = SendGift,
        [visitMap] = player => _gameManager.VisitMap(player.Name, flushEvents: true),
        [tribeInvitation] = player =>
        {
            SocialRequest.Post(AppConfig.DEF_TRIBE_INVITATION, null, (AppConfig.DEF_TARGET_PLAYER_ID, player.Id.ToString()));
            SocialRequest.Tell("tribeInvitation_is_sent_message", player.Name.AsName());
        },
        [kickFromTribe] = player => SendActionToView(player, kickFromTribe),
        [tribeMemberPromote] = player => SendActionToView(player, tribeMemberPromote),
        [tribeMemberDemote] = player => SendActionToView(player, tribeMemberDemote),
        [tribeProfileView] = player => SocialRequest.Post(AppConfig.DEF_TRIBE_PROFILE_VIEW, ShowTribe, (AppConfig.DEF_NAME, player.Name)),
        [playerProfileView] = player => SocialRequest.ShowProfile(player.Name),
        [report] = player => SocialRequest.Report("PlayerName", player.Name),
    };

    /// <summary>Raised when the server has sent the profile of the tribe that the player has selected in a list.</summary>
    /// <remarks>The event is static, so subscribers must unsubscribe when they are destroyed.</remarks>
    public static event ToolTipSelectResult? OnToolTipSelectResult;

    public PlayerRecord? playerRecord { get; private set; }

    static int Now => TimeManagerCore.UtcNowTimestamp;

    static Club? Club => _sceneManager.mapElements.Get<Club>(MapElement.Type.club);

    static int MinimumTimeLimit => _scriptEngine.GetVariable("@minimumTimeLimitBetweenGifts", new("gift")).AsInt;

    public override void OnPointerUp(PointerEvent? pointer)
    {
        if (GetPlayerRecord() is { } record)
            playerRecord = record;
        else
            Qeltlogger.LogError("Could not get friend's player data.");
        if (playerRecord == null || playerRecord.Name == _player.playerName)
            return;
        SetData();
        if (buttonTypes.Count > 0)
            base.OnPointerUp(pointer);
    }

    /// <summary>Returns the data of the player whom this list row displays, or null if the row is empty.</summary>
    protected virtual PlayerRecord? GetPlayerRecord() => Get<FriendListItemRenderer>()?.GetData();

    public List<ListButtonData.Type> GetProperButtons() => playerRecord == null ? []
        : [.. buttons.GetValueOrDefault((PlayerRelation.Type)playerRecord.RelationType, []).Where(type => IsOffered(type, playerRecord))];

    protected override void SetData()
    {
        buttonTypes.Clear();
        buttonTypes.AddRange(GetProperButtons());
        data = buttonTypes.ConvertAll(type =>
            new ListButtonData(type, active: type != sendGift || Now - playerRecord!.LastGiftSentAt >= MinimumTimeLimit));
    }

    protected override void ButtonList_OnItemClicked(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        base.ButtonList_OnItemClicked(sender, args);
        if (myTooltip != null && playerRecord != null && args.selectedIndex >= 0 && args.selectedIndex < buttonTypes.Count)
            Do(buttonTypes[args.selectedIndex], playerRecord);
    }

    /// <summary>
    /// Performs the chosen menu action for the given player, such as sending a gift to the player or visiting the player's city.
    /// </summary>
    public void Do(ListButtonData.Type action, PlayerRecord player) => actions[action](player);

    static bool IsOffered(ListButtonData.Type type, PlayerRecord player) => type switch
    {
        addFriend => IsNotFriend(player),
        tribeInvitation => _player.iAmTribeAuthority && _player.tribe is { } tribe && !tribe.CheckMembership(player.Name)
            && player.Level >= tribe.unlockLevel,
        kickFromTribe => player.RelationType == (int)PlayerRelation.Type.tribeCreator || RoleOf(player) is Tribe.TribeRole.MEMBER,
        tribeMemberPromote => RoleOf(player) is Tribe.TribeRole.MEMBER,
        tribeMemberDemote => RoleOf(player) is Tribe.TribeRole.ELDER,
        tribeProfileView => player.Name != _player.tribe?.tribeData?.Name,
        _ => true,
    };

    static bool IsNotFriend(PlayerRecord player)
    {
        if (Club is { } club)
            return !club.friends.Exists(friend => friend.Id == player.Id);
        Qeltlogger.LogWarning("Club building instance not found");
        return false;
    }

    /// <summary>
    /// Returns the given player's role in the current player's tribe, or MEMBER if the given player is not in that tribe.
    /// </summary>
    static Tribe.TribeRole RoleOf(PlayerRecord player)
    {
        var tribe = _player.tribe?.tribeData;
        return tribe?.CreatorPlayerId == player.Id ? Tribe.TribeRole.CREATOR
            : tribe?.Members.Find(member => member.Id == player.Id)?.TribeRole == (int)Tribe.TribeRole.ELDER ? Tribe.TribeRole.ELDER
            : Tribe.TribeRole.MEMBER;
    }

    static void AddFriend(PlayerRecord player)
    {
        if (_player.maxFriendsLimit < Club?.friends.Count)
        {
            Warn("max_friends_limit_reached", player);
            return;
        }
        SocialRequest.Post(AppConfig.DEF_REQUEST_INVITATION_URL, null, (AppConfig.DEF_FIREND_PLAYER_NAME, player.Name));
        SocialRequest.Tell("addFriend_is_sent_message", player.Name.AsName());
    }

    static void SendGift(PlayerRecord player)
    {
        var (settings, today) = (_profileKeyValueManager, TimeManagerCore.LastMidnight);
        if (Club?.friends.TrueForAll(friend => friend.LastGiftSentAt < today) == true)
            // The limit applies to each day, so the count must restart if the game has been running since yesterday.
            settings.totalGiftsSent = 0;
        if (settings.totalGiftsSent >= _player.maxDailyGiftsAvailable)
            Warn("max_daily_gift_limit_reached", player);
        else if (Now - player.LastGiftSentAt > MinimumTimeLimit)
        {
            _networkManager.Tell("OnGiftSend", (AppConfig.DEF_SEND_GIFT_TO_PLAYER_ID, player.Id));
            AnalyticController.Instance.LogEvent("OnGiftSend");
            settings.totalGiftsSent++;
            SocialRequest.Tell("sendGift_remained_message", player.Name.AsName(), _player.maxDailyGiftsAvailable - settings.totalGiftsSent);
            // The list of friends may have been updated while the menu was open, and then contains another record of this player.
            Club?.friends.Find(friend => friend.Id == player.Id)?.LastGiftSentAt = Now;
        }
        else
            SocialRequest.Tell("sendGift_is_not_sent_message", player.Name.AsName());
    }

    static void Warn(string key, PlayerRecord player) => LogManager.Alert(key, LogManager.Type.info,
        GUIUtils.GetColor(GUIUtils.Colors.redAlert), LogManager.AlertPosition.top, player.Name.AsName());

    static void ShowTribe(NetworkResult result)
    {
        if (result.response == HttpStatusCode.OK)
        {
            OnToolTipSelectResult.Raise(handler => handler(TribeBaseView.Type.tribeProfileView, result.data!));
            return;
        }
        Qeltlogger.LogWarning("Tribe profile view api faild " + result.response);
        LogManager.Refuse("this_tribe_profile_not_reachable");
    }

    /// <summary>
    /// Passes the chosen menu action to the view that contains the list, which asks the player for confirmation and then performs the
    /// action.
    /// </summary>
    void SendActionToView(object selected, object details) => Get<RecyclerEventHandler>()?.ClickEventSender(
        new(Get<RecyclerEventHandler>()!.index, selected, details));
}
