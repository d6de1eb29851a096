using System.Net;

namespace Pellorin.Buildings;

/// <summary>The friends' club, a building that lists the player's friends and the players who were invited to the game.</summary>
public sealed class Club : Building
{
    BuildingEvent.InviteeDataUpdateHandler? dataUpdate;
    bool isAsking;

    /// <summary>
    /// Raised when the lists of friends and invited players were updated, or when the player has collected the reward for an invitation.
    /// </summary>
    public event BuildingEvent.InviteeDataUpdateHandler? DataUpdate
    {
        add => Subscribers.AddOnce(ref dataUpdate, value);
        remove => Subscribers.Remove(ref dataUpdate, value);
    }

    /// <summary>The player's friends, and the player as one of them.</summary>
    public List<PlayerRecord> friends { get; private set; } = [];

    public List<InvitedPlayerRecord> invitees { get; private set; } = [];

    /// <summary>Whether the server has already sent the lists of friends and invited players.</summary>
    /// <remarks>Until then, the lists are empty.</remarks>
    public bool HasData { get; private set; }

    public override void Init(BuildingData? buildingData)
    {
        base.Init(buildingData);
        InvokeUpdateData();
    }

    public override bool Select(bool holdSelect)
    {
        if (locked && !holdSelect)
        {
            AlertLocked();
            return false;
        }
        var isSelected = base.Select(holdSelect);
        if (isSelected && !holdSelect)
            _navigator.Push(Navigator.ScreenType.club, new(this, null));
        return isSelected;
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        UserMQTTNotificationManager.GeneralNotificationReceived += NotificationReceived;
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        UserMQTTNotificationManager.GeneralNotificationReceived -= NotificationReceived;
    }

    /// <summary>Requests the lists of friends and invited players from the server, unless a request is already in progress.</summary>
    public void InvokeUpdateData()
    {
        if (!isAsking)
            AskServer().LogFailure(this);
    }

    public void FireUpdateEvent() => dataUpdate.Raise(handler => handler(this));

    /// <summary>Replaces the lists of friends and invited players with the given data from the server.</summary>
    /// <remarks>
    /// Keeps gifts and rewards that the server has not registered yet, so that the player cannot send or collect them twice.
    /// </remarks>
    internal void UpdateData(FriendListData data)
    {
        foreach (var friend in data.FriendPlayers ?? [])
            friend.LastGiftSentAt = Math.Max(friend.LastGiftSentAt, friends.Find(known => known.Id == friend.Id)?.LastGiftSentAt ?? 0);
        foreach (var invitee in data.InvitedPlayers ?? [])
            invitee.InvitationRewardCollectPhase = Math.Max(invitee.InvitationRewardCollectPhase,
                invitees.Find(known => known.Id == invitee.Id)?.InvitationRewardCollectPhase ?? 0);
        friends = data.FriendPlayers ?? friends;
        invitees = data.InvitedPlayers ?? invitees;
        HasData = true;
        FireUpdateEvent();
    }

    /// <summary>
    /// Requests the lists of friends and invited players again when a friend has sent a gift or another player has become a friend.
    /// </summary>
    void NotificationReceived(UserMQTTNotificationManager sender, ChatEvent.UserMQTTNotificationArgs args)
    {
        if (args.data is
            {
                Type: (int)UserMQTTNotificationManager.UserMQTTNotifType.inboxChange,
                SubType: (int)ServerMessageManager.MessageType.MESSAGE_EVENT_GIFT
                    or (int)ServerMessageManager.MessageType.MESSAGE_EVENT_FRIEND_ACCEPTED
            })
            InvokeUpdateData();
    }

    async Task AskServer()
    {
        isAsking = true;
        try
        {
            var result = await SendRequestWrapper.SendAsync(_appController.baseURL + AppConfig.DEF_RELATION_GET_ALL_FRIENDS_URL, "",
                Request.RequestType.POST, reloadOnServerFailure: true);
            if (!IsDestroyed && result.response == HttpStatusCode.OK)
                UpdateData(ThriftCodec.FromBytes<FriendListData>(result.data!));
        }
        catch (NetworkRequestException)
        {
            // The request itself has already logged and reported this failure.
        }
        finally
        {
            isAsking = false;
        }
    }
}
