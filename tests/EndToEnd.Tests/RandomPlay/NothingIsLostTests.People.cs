using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

// Random actions of a player with friends and a tribe.
public sealed partial class NothingIsLostTests
{
    Action[] People =>
    [
        AddFriend, SendGift, OpenLetter, OpenLetter, OpenLetter, CollectForInvitation,
        DonateAndCollect, FoundOrLeaveTribe, FoundOrLeaveTribe, EnlargeTribe, LoadShip, LoadShip, OpenChest,
    ];

    /// <summary>A friend who is not simulated by the server, and who has joined the game through the player's invitation.</summary>
    Account friend = null!;

    void SendGift()
    {
        var friends = SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend => friend.Id != Player.id);
        new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, friends[random.Next(friends.Count)]);
    }

    void AddFriend()
    {
        IsOnline = true;
        new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.addFriend, new(0, Content.People.All[random.Next(20)].Name));
    }

    /// <summary>Collects the contents of the first message that contains a gift.</summary>
    void OpenLetter()
    {
        Navigator.instance!.Push(Navigator.ScreenType.inbox);
        Pass(1);
        App.Scenes.FindAll<InboxItemRenderer>().FirstOrDefault(row => row.inboxMessageItem is { IsActive: true, messageType: var type }
            && (type is MESSAGE_EVENT_GIFT or MESSAGE_EVENT_RESOURCE_PACKAGE || IsOnline && type is MESSAGE_EVENT_BROADCAST_GIFT))
            ?.InboxItmButtonAction("");
        Pass(1);
        PopupManager.instance!.RemoveWithAnimation(PopupManager.PopupType.giftMessage); // The player receives its gift when it closes.
        Pass(1);
        Navigator.instance.PopAll(quick: true);
    }

    void CollectForInvitation()
    {
        Open(Navigator.ScreenType.club, ("selectedTab", (int)FriendListView.Type.invitedFriends));
        App.Scenes.FindAll<InviteeButtonRenderer>().FirstOrDefault(reward => reward.data is { achived: true, collected: false })
            ?.SceneObject.GetInChildren<Button>()!.Click();
        Navigator.instance!.PopAll(quick: true);
    }

    void FoundOrLeaveTribe()
    {
        IsOnline = true;
        if (Player.hasTribe)
            Player.tribe!.Leave().LogFailure(this);
        else
            new TribeCreateView().RequestTribeCreation($"Tribe {random.Next()}", "", 0);
        Pass(1);
    }

    void EnlargeTribe()
    {
        IsOnline = true;
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.profile));
        PressIfShown("button_text_upgrade");
        AcceptIfOpen<ConfirmGemPopup>();
        Pass(1);
        Navigator.instance!.PopAll(quick: true);
    }

    /// <summary>Donates an item to the friend, who joins the player's tribe for this, and collects what the player has received.</summary>
    void DonateAndCollect()
    {
        IsOnline = true;
        if (!Player.hasTribe)
            FoundOrLeaveTribe();
        var tribe = Server.TribeOf((int)Player.id)!;
        if (Server.TribeOf(friend.Id) != tribe)
            Server.Join(tribe, friend.Id, Tribe.TribeRole.MEMBER);
        Server.AddRequest(tribe, friend.Id, (int)Resource.Type.carrot, 5, Server.Now);
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.chat));
        PressIfShown("donate_button");
        if (TribeChatController.instance!.GetChatList().Find(message => message.DonationRequest?.Owner.Id == Player.id) is { } mine)
            DonationRequestManager.TryToCollectDonation(mine, default).LogFailure(this);
        Pass(1);
        Navigator.instance!.PopAll(quick: true);
    }

    /// <summary>Loads some slots of the tribe's ship, and pays for missing goods.</summary>
    void LoadShip()
    {
        if (ShipScreen.harbor is not { coopShip: { shipData: { } ship, state: Ship.State.haveShipLoading } })
            return;
        CoopEventView.OpenShipScreen();
        Pass(1);
        var line = random.Next(ship.ShipOrderLines.Count);
        for (var taps = random.Next(1, 5); taps > 0 && Navigator.instance!.Peek() is CoopShipScreen; taps--)
            LoadSlot(line);
        Navigator.instance!.PopAll(quick: true);
    }

    /// <summary>
    /// Opens the reward chest of the last ship race. If the server refuses, the game reloads, and the chest must be available again.
    /// </summary>
    void OpenChest()
    {
        if (!IsOnline || CoopManager.instance!.coopState != CoopManager.CoopState.CollectReward)
            return;
        Remember();
        OpenChest(random.Next(3));
        if (IsAskedToReload)
            Reload();
    }
}
