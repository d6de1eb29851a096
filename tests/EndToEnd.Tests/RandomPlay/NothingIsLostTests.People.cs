using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

// Random actions of a player with friends and a tribe.
public sealed partial class NothingIsLostTests
{
    Action[] People => [SendGift, OpenLetter, FoundOrLeaveTribe, LoadShip, LoadShip, OpenChest];

    /// <summary>Sends a gift to a random friend. Adds a friend if the player has none.</summary>
    void SendGift()
    {
        var friends = SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend => friend.Id != Player.id);
        if (friends.Count > 0)
            new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, friends[random.Next(friends.Count)]);
        else if (IsOnline)
            new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.addFriend, new(0, Content.People.All[random.Next(20)].Name));
    }

    /// <summary>Collects the contents of the first message that contains a gift.</summary>
    void OpenLetter()
    {
        Navigator.instance!.Push(Navigator.ScreenType.inbox);
        Pass(1);
        App.Scenes.FindAll<InboxItemRenderer>().FirstOrDefault(row => row.inboxMessageItem is
        {
            IsActive: true,
            messageType: MESSAGE_EVENT_GIFT or MESSAGE_EVENT_RESOURCE_PACKAGE
        })?.InboxItmButtonAction("");
        Navigator.instance.PopAll(quick: true);
    }

    void FoundOrLeaveTribe()
    {
        if (!IsOnline)
            return;
        if (Player.hasTribe)
            Player.tribe!.Leave().LogFailure(this);
        else if (Player.money >= 3000)
            new TribeCreateView().RequestTribeCreation($"Tribe {random.Next()}", "", 0);
        Pass(1);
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
