using System.Net;
using System.Text.Json;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.Social;

// This part performs the actions of the buttons in the messages.
public sealed partial class InboxScreen
{
    public void OnClickEventCalled(ListEvent.ListCustomEventArgs args)
    {
        var row = ((InboxItemRenderer)args.selectedItem!).inboxMessageItem;
        var (message, action) = (row.messageData, (Dictionary<string, string>)args.data!);
        if (!messages.Exists(unanswered => unanswered.Id == message.Id))
        {
            RefreshList(); // The message was already processed, perhaps on another device.
            return;
        }
        switch (row.messageType)
        {
            case MESSAGE_ANNOUNCEMENT or MESSAGE_EVENT_MAP_VISIT when action["url"] != "":
                FollowLink(message, action);
                break;
            case MESSAGE_EVENT_INVITE_TO_TRIBE:
                AnswerInvitation(message, action);
                break;
            case MESSAGE_EVENT_JOIN_REQUEST when action.ContainsKey(AppConfig.DEF_DECISION):
                Send(action, result =>
                {
                    if (TakeTribe(result) != null)
                        TellOfSender("member_added_to_tribe_message");
                });
                RemoveItem(message);
                break;
            case MESSAGE_EVENT_FRIEND_REQUEST or MESSAGE_EVENT_FRIEND_ACCEPTED:
                Send(action, result =>
                {
                    FindClub()?.InvokeUpdateData();
                    if (result.response == HttpStatusCode.OK)
                        TellOfSender("inbox_friend_accepted_message");
                    else if (message.Type == (short)MESSAGE_EVENT_FRIEND_REQUEST)
                        AlertIfAlreadyAnswered(result);
                });
                RemoveItem(message);
                break;
            case MESSAGE_EVENT_JOIN_RESULT or MESSAGE_EVENT_INVITE_RESULT:
                Send(action, result => Warn(result, "Join result call back is : "));
                RemoveItem(message);
                break;
            case MESSAGE_EVENT_GIFT:
                CollectGift(message, action, row.ButtonPosition);
                break;
            case MESSAGE_EVENT_BROADCAST_GIFT:
                SendRequestWrapper.Send(message.Url, Toolbox.ConvertDicToKeyValueStringWithEscape(action), BroadcastGift_CallBack,
                    Request.RequestType.POST, Request.ContentType.PARAMETERS, reloadOnServerFailure: true);
                break;
            case MESSAGE_ENTER_YOUR_EMAIL:
                _popupManager.Add(PopupManager.PopupType.account);
                RemoveItem(message);
                break;
            case MESSAGE_EVENT_RESOURCE_PACKAGE:
                CollectResourcePackage(message, action, row.ButtonPosition);
                break;
        }

        void TellOfSender(string joined)
        {
            if (action.GetValueOrDefault(AppConfig.DEF_DECISION) == "accept")
                SocialRequest.Tell(joined, message.SenderName.AsName());
        }
    }

    static void Send(Dictionary<string, string> action, Request.CallbackHandler callback) =>
        SocialRequest.Post(action["url"], callback, action);

    void FollowLink(InboxMessage message, Dictionary<string, string> action)
    {
        if (ServerMessageItem.ReadLink(message.Url).GetValueOrDefault("deleteMessage") == "true")
        {
            SocialRequest.Post(AppConfig.DEF_INBOX_DELETE_MESSAGE_URL, null, action);
            RemoveItem(message, addedToExcludes: true);
        }
        GUIUtils.OpenURL(message.Url);
    }

    void AnswerInvitation(InboxMessage message, Dictionary<string, string> action)
    {
        if (!action.TryGetValue(AppConfig.DEF_DECISION, out var decision))
            return;
        if (decision != "accept")
            Send(action, result => Warn(result, "tribe invitation request rejected call back is : "));
        else if (_player.hasTribe)
        {
            LogManager.Refuse("should_leave_tribe_first_message", param: message.Body.AsName());
            return;
        }
        else
            Send(action, result =>
            {
                if (TakeTribe(result) is { } tribe)
                    SocialRequest.Tell("tribe_joined_message", tribe.Name.AsName());
            });
        RemoveItem(message);
    }

    /// <summary>
    /// Stores and returns the tribe that the server has sent after the player has answered an invitation or a request to join.
    /// </summary>
    /// <remarks>
    /// Returns null if the server has refused, and shows an alert if the tribe is full or the message was already answered.
    /// </remarks>
    static TribeData? TakeTribe(NetworkResult result)
    {
        if (result.response == HttpStatusCode.OK && ThriftCodec.TryRead<TribeData>(result.data) is { } tribe)
        {
            if (Player.instance?.tribe?.tribeData is { } known && known.Id == tribe.Id)
            {
                // Optional fields that the response does not contain keep their values.
                ThriftCodec.Update(known, result.data!);
                tribe = known;
            }
            Player.instance?.tribe?.Take(tribe);
            return tribe;
        }
        if (result.response == HttpStatusCode.Conflict)
            LogManager.Alert("tribe_limit_reached", LogManager.Type.error, GUIUtils.GetColor(GUIUtils.Colors.unavailbledRed),
                LogManager.AlertPosition.middle);
        AlertIfAlreadyAnswered(result);
        return null;
    }

    /// <summary>Shows an alert that lists the gifts that the player has received.</summary>
    /// <remarks>The alert is necessary because the inbox covers the counters in which the player would see the gifts.</remarks>
    static void ShowGiftAlert(IEnumerable<Requirement> gifts) =>
        SocialRequest.Tell("purchase_arrived", string.Join(_localization.isRTL ? "، " : ", ",
        gifts.Select(gift => $"{_localization.GetString(gift.name)} {Kit.Times(gift.count * _player.GetResourceMultiplier(gift))}")));

    /// <summary>Shows an alert if the server's response means that a request from the inbox was already answered.</summary>
    /// <remarks>Another player, or the player on another device, may have answered the request while the inbox was open.</remarks>
    static void AlertIfAlreadyAnswered(NetworkResult result)
    {
        if (result.response == HttpStatusCode.NotFound)
            SocialRequest.Refuse("inbox_decided_already");
    }

    static void Warn(NetworkResult result, string text)
    {
        if (result.response != HttpStatusCode.OK)
            Qeltlogger.LogWarning(text + result.response);
    }

    void CollectGift(InboxMessage message, Dictionary<string, string> action, Vector3 place)
    {
        if (!_scriptEngine.FireEvent(new("gift", null, "OnGiftCollect")))
            return;
        InboxIndicator.instance!.collected.Add(message.Id);
        _networkManager.AddEvent("OnGiftCollect", action);
        FindClub()?.InvokeUpdateData();
        RemoveItem(message);
        var gifts = new Requirements(_scriptEngine.GetVariable("@giftRewards", new("gift")).AsMap!);
        ShowGiftAlert(gifts);
        foreach (var gift in gifts)
            GUIAnimator.AchieveOneByOne(gift, place, 1.5f);
    }

    void CollectResourcePackage(InboxMessage message, Dictionary<string, string> action, Vector3 place)
    {
        InboxIndicator.instance!.collected.Add(message.Id);
        _networkManager.Tell("OnMessageResourcePackageCollect", ("inboxMessageId", action["inboxMessageId"]));
        RemoveItem(message);
        var items = JsonSerializer.Deserialize<Dictionary<string, int>>(action["resources"])!.Select(entry =>
            new Requirement(entry.Key, entry.Value)).ToList();
        ShowGiftAlert(items);
        foreach (var item in items)
        {
            _player.AddResource(item, Player.ResourceUpdateEvent.Gift, action["reason"]);
            GUIAnimator.AchieveOneByOne(item, place, 1.5f);
            if (item.product.isToken)
                MenuData.instance.SwitchTokenBuildingsBadgeState(true);
        }
    }

    /// <summary>Gives the player a gift that the server has sent to many players.</summary>
    /// <remarks>If the gift has a message, a popup displays the message, and gives the player the gift when it closes.</remarks>
    void BroadcastGift_CallBack(NetworkResult result)
    {
        if (IsDestroyed)
            return;
        if (result.response != HttpStatusCode.OK || ThriftCodec.TryRead<NetworkResultData>(result.data) is not { } answer)
        {
            LogManager.Alert("broadcast_gift_collected", LogManager.Type.error, alertPosiotion: LogManager.AlertPosition.middle);
            return;
        }
        if (!InboxIndicator.instance!.collected.Add(answer.Rank))
            return; // The player has already received this gift. The button was clicked a second time before the first response arrived.
        var rewards = new Requirements(answer.Reward ?? []);
        if (answer.GiftDialogMessage is { } dialog)
            _popupManager.Add(PopupManager.PopupType.giftMessage, new Dictionary<string, object>
            {
                ["inboxMessage"] = dialog, ["rewards"] = rewards,
            });
        else
            foreach (var (index, reward) in rewards.Index())
            {
                _player.AddResource(reward, Player.ResourceUpdateEvent.Gift, "broadcast");
                GUIAnimator.Reward(reward, InboxIndicator.instance!.iconImage.Transform.Position, 1, 0.9f * index + 0.5f);
            }
        if (messages.Find(message => message.Id == answer.Rank) is { } collected)
            RemoveItem(collected, addedToExcludes: true);
        if (opened)
            Close();
    }

    static Club? FindClub() => _sceneManager.mapElements.Get<Club>(MapElement.Type.club);
}
