/*
 * Loads the players who like the city and fills a recycled list with them. Opening the popup and
 * receiving a mapLike notification both lead to the throttled request, whose answer arrives in
 * RequestCallback. That method updates the list, the player's total and the empty message
 * together, so they agree with each other.
 */
using System.Net;

namespace Pellorin.Social;

/// <summary>The list of the players who like the current player's city.</summary>
/// <remarks>After it was opened once, it also updates the number of likes whenever the server reports a change.</remarks>
public sealed class LikersListPopup : BasePopup
{
    /// <summary>The minimum time between two requests for the list of players who like the city, in seconds.</summary>
    const int likersListDataRequestDelay = 2;

    readonly RecyclerVerticalScroll likersRecycler =
        new(LikersListItemRenderer.Build) { listType = ListCustomFeatures.ListKinds.Tooltip };

    readonly SceneObject NoOneLikedMessage = new("NoOne", Box.Fill(), active: false) { Kit.Nothing(new("no_one_liked_message")) };
    readonly ThrottledRequest news;

    /// <summary>
    /// The request is created here because a field initializer cannot refer to the instance method
    /// RequestLikersListData.
    /// </summary>
    public LikersListPopup() => news = new(likersListDataRequestDelay, RequestLikersListData);

    protected override bool overlayAlwaysEnabled => true;

    public static SceneObject Build()
    {
        var popup = new LikersListPopup();
        var list = Kit.List(popup.likersRecycler, new(0, 84) { Columns = 1, Spacing = new(8) });
        list.Add(popup.NoOneLikedMessage);
        return PopupFrame.Build(popup, new("likers_title"), new("Likers", Box.Top(5 * 84 + 4 * 8)) { list },
            PopupFrame.CloseButton(new(popup.Close)));
    }

    public override void Open(object? data)
    {
        // Closed cancels this delay, so a popup that is closed within 0.3 seconds does not send
        // the request. Both calls must name the same method for that.
        Delay(ScheduleLikersListDataRequest, 0.3f);
        base.Open(data);
    }

    public override void Closed()
    {
        base.Closed();
        CancelDelay(ScheduleLikersListDataRequest);
        likersRecycler.ClearData();
    }

    public void ScheduleLikersListDataRequest() => news.Ask();

    public void RequestLikersListData() => SocialRequest.Post(AppConfig.DEF_GET_LIKES, RequestCallback);

    protected override void OnStarted() => UserMQTTNotificationManager.GeneralNotificationReceived += NotificationReceived;

    /// <summary>
    /// The event belongs to the class and not to an instance, so a handler left behind would keep
    /// the destroyed popup in memory and go on calling it.
    /// </summary>
    protected override void OnDestroyed() => UserMQTTNotificationManager.GeneralNotificationReceived -= NotificationReceived;

    void NotificationReceived(UserMQTTNotificationManager sender, ChatEvent.UserMQTTNotificationArgs args)
    {
        if (args.data.Type == (int)UserMQTTNotificationManager.UserMQTTNotifType.mapLike)
            ScheduleLikersListDataRequest();
    }

    void RequestCallback(NetworkResult result)
    {
        // A failed or unreadable answer leaves the old list and total in place. An empty list is a
        // valid answer: it sets the total to 0 and shows the message.
        if (IsDestroyed || result.response != HttpStatusCode.OK
            || ThriftCodec.TryRead<PlayerRecordList>(result.data) is not { Players: var likers })
            return;
        _player.likesReceivedTotal = likers.Count;
        likersRecycler.AddDataToSource(likers);
        likersRecycler.RefillCells();
        NoOneLikedMessage.Active = likers.Count == 0;
    }
}
