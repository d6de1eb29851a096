using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

// Random actions of a player with friends and a tribe. In half of the runs, some responses of the server are lost.
public sealed partial class AnythingGoesTests
{
    Action[] People =>
    [
        AnswerLetter, AnswerLetter, AnswerLetter,
        SendGift, SendGift,
        DonateOrTake, DonateOrTake, DonateOrTake,
        AskTribe,
        LeaveTribe,
        JoinTribe, JoinTribe,
        FoundTribe,
        OpenPage, OpenPage,
        PressAnything, PressAnything, PressAnything, PressAnything, PressAnything, PressAnything,
        PressBack,
        MissMessages,
        WaitForSomeMinutes,
        LeaveForHours,
    ];

    /// <summary>Loses about one in seven responses of the server. The server still executes the requests.</summary>
    void LoseAnswers()
    {
        foreach (var (path, answer) in Server.Paths.Where(path => path.Key.Split('/')[0] is "tribe" or "relation" or "inbox" or "gift"
            or "donation" or "event").ToList())
        {
            var chance = new Random(random.Next());
            Server.Paths[path] = request => answer(request) is var reply && chance.Next(7) != 0 ? reply : Reply.LostConnection;
        }
    }

    void OpenPage()
    {
        var page = Any([Navigator.ScreenType.inbox, Navigator.ScreenType.tribe, Navigator.ScreenType.allrankings,
            Navigator.ScreenType.club]);
        Note(page);
        Open(page);
    }

    /// <summary>
    /// Answers a random message in the inbox once or twice. Does nothing while a popup is open, because it would cover the inbox.
    /// </summary>
    void AnswerLetter()
    {
        if (PopupManager.instance!.openPopups.Count > 0)
            return;
        Open(Navigator.ScreenType.inbox);
        if (App.Scenes.FindAll<InboxItemRenderer>().Where(row => row.inboxMessageItem.IsActive).ToList() is not { Count: > 0 } rows)
            return;
        var row = Any(rows);
        var type = row.inboxMessageItem.messageType;
        var decision = type is not (MESSAGE_EVENT_INVITE_TO_TRIBE or MESSAGE_EVENT_JOIN_REQUEST or MESSAGE_EVENT_FRIEND_REQUEST) ? ""
            : random.Next(3) == 0 ? "reject" : "accept";
        Note($"{type} {decision}");
        for (var presses = random.Next(2); presses >= 0; presses--)
            row.InboxItmButtonAction(decision);
    }

    void SendGift()
    {
        var friends = SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend => friend.Id != Player.id);
        if (friends.Count > 0)
            new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, Any(friends));
    }

    /// <summary>Clicks a random button in the tribe's chat up to five times in a row, to give or collect products.</summary>
    void DonateOrTake()
    {
        if (!Player.hasTribe)
            return;
        Open(Navigator.ScreenType.tribe, ("selectedTab", 0));
        var buttons = App.Scenes.FindAll<ChatItemRenderer>().Where(row => row.IsActive && row.messageData.DonationRequest != null)
            .SelectMany(row => row.SceneObject.GetAllInChildren<Button>()).Where(button => button.IsActive && button.Interactable).ToList();
        if (buttons.Count == 0)
            return;
        var button = Any(buttons);
        for (var presses = random.Next(5); presses >= 0; presses--)
            button.Click();
    }

    void AskTribe()
    {
        if (Player.hasTribe)
            DonationRequestManager.SendDonationRequst(new(Any(["carrot", "berry"]), 3)).LogFailure(this);
    }

    void LeaveTribe()
    {
        if (Player.hasTribe)
            Player.tribe!.Leave().LogFailure(this);
    }

    void JoinTribe()
    {
        if (!Player.hasTribe)
            SocialRequest.AskToJoin(Server.Show(Any(Server.World.Tribes)));
    }

    void FoundTribe()
    {
        if (Player.hasTribe)
            return;
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.create));
        if (App.Scenes.Find<TribeCreateView>()?.SceneObject is not { } form)
            return;
        foreach (var field in form.GetAllInChildren<TextInput>())
            field.Text = $"T{random.Next(1000)}";
        form.GetAllInChildren<Button>().Last().Click();
        Pass(1);
        (PopupManager.instance!.openPopups.LastOrDefault() as BaseConfirmPopup)?.acceptButton?.Click();
    }

    /// <summary>Simulates that the computer sleeps for some hours, while the other players continue to play.</summary>
    void LeaveForHours()
    {
        PopupManager.instance!.RemoveAll();
        Clock.PassFrame(random.Next(1, 9) * 3600);
    }

    /// <summary>Interrupts the connection to the message broker, so that the game misses what other players do.</summary>
    void MissMessages()
    {
        Broker.IsDead = true;
        Pass(random.Next(5));
        Broker.IsDead = false;
    }
}
