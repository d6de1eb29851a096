namespace Pellorin.Core;

/// <summary>
/// Shows the popups that appear after the start of a session, such as the daily present, and when the player reaches a new level.
/// </summary>
/// <remarks>The tutorial's data lists them. Popups at the start appear one after another.</remarks>
public sealed class StartUpEventManager
{
    const int delayTime = 2; // In seconds.
    internal const int FirstRewardLevel = 4;

    /// <summary>Whether the player has been notified of a reward for an invited friend since the process started.</summary>
    /// <remarks>Each visit to another city starts a new session, which would otherwise repeat the message.</remarks>
    static bool hasShownInvitationReward;

    readonly TrainingData trainingData;
    readonly int numRun;
    readonly Queue<EventQueueData> eventQueue;

    /// <summary>The keys of the popups that are waiting to be shown, such as "rate_us".</summary>
    /// <remarks>They were added because of a new level, the number of sessions so far, or a reward for an invited friend.</remarks>
    readonly Queue<string> eventsToShow = [];
    bool isAsking;

    static StartUpEventManager() => App.Starting += () => hasShownInvitationReward = false;

    static PopupManager Popups => PopupManager.instance!;

    /// <summary>Starts to show the popups of a new session, and later shows those for each new level.</summary>
    /// <remarks>Because of the subscription to new levels, the object exists as long as the tutorial.</remarks>
    public StartUpEventManager(TrainingManager training)
    {
        trainingData = training.trainingData;
        numRun = training.numRun;
        eventQueue = new(trainingData.events
            .Where(x => x.type == "each_runs" && x.priorityValue >= 1 && x.priorityValue <= trainingData.events.Length)
            .OrderBy(x => x.priorityValue)
            .Select(x => new EventQueueData(x.key)));
        EventQueueMoveToNext();
        training.OnLevelupEnds += CheckLevelupEvents;
    }

    void EventQueueMoveToNext()
    {
        if (AppController.MAP_VISIT || !eventQueue.TryDequeue(out var next))
            return;
        // Events with other keys show nothing here. After such an event, the queue continues only when the player has answered another
        // popup.
        if (next.key == "daily_reward")
            TimeManager.instance!.StartCountdown(delayTime, OfferDailyReward, autoStop: true);
        else if (next.key == "notification_and_events_check")
            TimeManager.instance!.StartCountdown(delayTime, CheckNotificationsAndEvents, autoStop: true);
    }

    void OfferDailyReward(int remaining, int elapsed, int total)
    {
        var player = Player.instance!;
        if (elapsed < delayTime || player.xp == 0 || player.level < FirstRewardLevel || TrainingManager.IsLocked)
            return;
        if (IsTimeForDailyReward())
            Popups.Add(PopupManager.PopupType.dailyReward).OnClosed += Popup_ClosedHandler;
        else
            EventQueueMoveToNext();
    }

    /// <summary>Whether a new daily present is available for the player.</summary>
    /// <remarks>It is offered only at the start of a session, so the game must reload first.</remarks>
    internal static bool HasNewReward => IsTimeForDailyReward() && Player.instance!.level >= FirstRewardLevel && !TrainingManager.IsLocked;

    static bool IsTimeForDailyReward() =>
        TimeManagerCore.UtcNow >= DateTime.UnixEpoch.AddSeconds(Player.instance!.dailyRewardLastCollected).AddDays(1);

    void Popup_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
    {
        sender.OnClosed -= Popup_ClosedHandler;
        EventQueueMoveToNext();
    }

    void CheckNotificationsAndEvents(int remaining, int elapsed, int total)
    {
        if (elapsed < delayTime)
            return;
        if (FindClub() is { level: > 0, state: Building.State.normal, HasData: false } club)
            club.DataUpdate += Club_DataUpdateHandler;
        else
            ShowNotificationOrEvents();
    }

    void Club_DataUpdateHandler(Club sender)
    {
        sender.DataUpdate -= Club_DataUpdateHandler;
        ShowNotificationOrEvents();
    }

    /// <summary>
    /// Notifies the player of a reward for an invited friend or, if there is none, shows the popups that are planned for this session.
    /// </summary>
    /// <remarks>Popups are planned for certain numbers of sessions. The notification appears only once in each process.</remarks>
    void ShowNotificationOrEvents()
    {
        if (TrainingManager.IsLocked)
            return;
        if (!hasShownInvitationReward && FindRewardingInvitee() != null)
        {
            eventsToShow.Enqueue("collect_invitation_reward");
            hasShownInvitationReward = true;
        }
        else
            foreach (var trainingEvent in trainingData.events.Where(x => x.numRunsList.Contains(numRun)))
                eventsToShow.Enqueue(trainingEvent.key);
        ShowNextEventsWhenFree(); // Wait until the screen is free, because the player may already have opened something.
    }

    static InvitedPlayerRecord? FindRewardingInvitee() => FindClub() is { level: > 0, state: Building.State.normal } club
        ? club.invitees.Find(invitee => invitee.InvitedPlayerPhase > invitee.InvitationRewardCollectPhase)
        : null;

    void CheckLevelupEvents()
    {
        if (TrainingManager.IsLocked)
            return;
        foreach (var trainingEvent in trainingData.events)
            foreach (var _ in trainingEvent.onLevelUp.Where(level => level == Player.instance!.level))
                eventsToShow.Enqueue(trainingEvent.key);
        ShowNextEvents();
    }

    /// <summary>Shows the next waiting popup as soon as no other screen or popup is open.</summary>
    /// <remarks>Does nothing if none is waiting, because only one postponed action runs each time the player closes something.</remarks>
    void ShowNextEventsWhenFree()
    {
        if (eventsToShow.Count > 0)
            ScreenController.instance!.CallWhenScreenIsFree(ShowNextEvents);
    }

    /// <summary>Shows the waiting popups until one of them asks the player a question.</summary>
    /// <remarks>All questions use the same popup, so the next one must wait until it is closed.</remarks>
    void ShowNextEvents()
    {
        while (!isAsking && eventsToShow.TryDequeue(out var key))
            ShowEvent(key);
    }

    void ShowEvent(string key)
    {
        switch (key)
        {
            case "insert_email" when UserManager.instance is { loadedData.Verified: false, registeredEmail: "" }:
                Ask(key, "popup_notify_email_title", "popup_notify_email_message");
                break;
            case "invite_friends" when FindClub() is { level: > 0, invitees.Count: 0 }:
                Ask(key, "popup_notify_invitation_title", "popup_notify_invitation_message");
                break;
            case "collect_invitation_reward" when FindRewardingInvitee() is { } invitee:
                Ask(key, "popup_notify_collect_invitation_reward_title",
                    invitee.InvitationRewardCollectPhase > 0
                        ? "popup_notify_collect_progression_invitation_reward_message"
                        : "popup_notify_collect_invitation_reward_message");
                break;
            case "rate_us":
                RateUsSystem.instance!.Complete += RateUsSystem_CompleteHandler;
                RateUsSystem.instance!.Request();
                break;
        }
    }

    void Ask(string key, string title, string message)
    {
        var popup = (BaseConfirmPopup)Popups.Add(PopupManager.PopupType.mentorConfirm, new Dictionary<string, object>
        {
            ["title"] = title,
            ["message"] = message,
            ["accept"] = "show_me_button",
            ["cancel"] = "later_button",
            ["payload"] = new Dictionary<string, object> { ["type"] = key },
        });
        isAsking = true;
        popup.OnClosed += Question_ClosedHandler;
        popup.OnAccept += Popup_AcceptHandler;
        popup.OnCancel += (_, _) => EventQueueMoveToNext();
    }

    void Question_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
    {
        sender.OnClosed -= Question_ClosedHandler;
        isAsking = false;
        ShowNextEventsWhenFree();
    }

    void Popup_AcceptHandler(BaseConfirmPopup sender, BaseConfirmPopup.BasePopupArgs args)
    {
        switch (args.payload?.GetValueOrDefault("type"))
        {
            case "insert_email":
                Popups.Add(PopupManager.PopupType.userPass, new Dictionary<string, object>
                {
                    ["state"] = "insertEmail",
                    ["overlayEnabled"] = true,
                }).OnClosed += Popup_ClosedHandler;
                break;
            case "invite_friends" or "collect_invitation_reward":
                Navigator.instance!.Push(Navigator.ScreenType.club, new ScreenArgs(FindClub(), new() { ["selectedTab"] = 1 }));
                break;
        }
    }

    void RateUsSystem_CompleteHandler(RateUsSystem sender, RateUsSystem.RateUsArgs args)
    {
        sender.Complete -= RateUsSystem_CompleteHandler;
        EventQueueMoveToNext();
    }

    static Club? FindClub() => SceneManager.instance?.mapElements.Get<Club>(MapElement.Type.club);
}
