/*
 * Supplies the social deeds that the random life draws from: gifts, letters, the tribe, its ship
 * and its chest. The test loop picks one entry of People at a time, and a deed that finds nothing
 * to act on simply ends. Choices come from the seeded random, so an added or dropped draw changes
 * everything a seed plays afterwards.
 */
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

// He has friends and a tribe.
public sealed partial class NothingIsLostTests
{
    /// <summary>
    /// LoadShip stands here twice, so it is drawn twice as often as each of the others.
    /// </summary>
    Action[] People => [SendGift, OpenLetter, FoundOrLeaveTribe, LoadShip, LoadShip, OpenChest];

    /// <summary>To a friend; whoever has none finds one.</summary>
    void SendGift()
    {
        var friends = SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend => friend.Id != Player.id);
        if (friends.Count > 0)
            new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, friends[random.Next(friends.Count)]);
        else if (IsOnline)
            new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.addFriend, new(0, Content.People.All[random.Next(20)].Name));
    }

    /// <summary>Takes what is in it.</summary>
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

    /// <summary>The tribe's, with what he has or pays for.</summary>
    void LoadShip()
    {
        if (ShipScreen.harbor is not { coopShip: { shipData: { } ship, state: Ship.State.haveShipLoading } })
            return;
        CoopEventView.OpenShipScreen();
        Pass(1);
        var line = random.Next(ship.ShipOrderLines.Count);
        // One to four taps, as the upper bound is exclusive. LoadSlot needs exactly one row with
        // this index and would throw once the screen has gone.
        for (var taps = random.Next(1, 5); taps > 0 && Navigator.instance!.Peek() is CoopShipScreen; taps--)
            LoadSlot(line);
        Navigator.instance!.PopAll(quick: true);
    }

    /// <summary>One that the server refuses waits again.</summary>
    void OpenChest()
    {
        if (!IsOnline || CoopManager.instance!.coopState != CoopManager.CoopState.CollectReward)
            return;
        // Must come before the chest is opened: after a refusal, the new session is held against
        // the city without the prize.
        Remember();
        OpenChest(random.Next(3));
        if (IsAskedToReload)
            Reload();
    }
}
