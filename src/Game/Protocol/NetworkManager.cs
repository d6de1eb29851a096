namespace Pellorin.Protocol;

/// <summary>
/// Reports the player's actions to the server as numbered game events, in batches. Events that the server has not confirmed are also stored
/// on the device, and the next log-in delivers them.
/// </summary>
public sealed partial class NetworkManager : LoadingStateHandler
{
    NetEvent.NetworkEventAddedHandler? eventAdded;
    NetEvent.NetworkEventsSentHandler? eventsFlushBegin;
    NetEvent.NetworkReceivedEventHandler? eventsReceived;

    /// <summary>The events that were sent at least once and that the server has not confirmed yet.</summary>
    SortableEventBatch? sentList;

    /// <summary>The events that were added since the last batch was sent.</summary>
    SortableEventBatch? waitingList;

    /// <summary>
    /// The secret key ("salt") of the account that the events belong to. The device may already have switched to another account.
    /// </summary>
    string account = "";

    /// <summary>
    /// Protects the list of waiting events. Code that also sends a batch must acquire <see cref="flushEventSemaphore"/> first.
    /// </summary>
    readonly SemaphoreQueue waitingListSemaphore = new(1, 1);

    public static NetworkManager? instance => Single<NetworkManager>.Instance;

    /// <summary>
    /// Raised when a game event has been added to the waiting ones. That happens some time after the call of <see cref="AddEvent"/>, never
    /// during the call.
    /// </summary>
    public event NetEvent.NetworkEventAddedHandler? EventAdded
    {
        add => Subscribers.AddOnce(ref eventAdded, value);
        remove => Subscribers.Remove(ref eventAdded, value);
    }

    /// <summary>Raised right before a batch of game events is sent to the server.</summary>
    public event NetEvent.NetworkEventsSentHandler? EventsFlushBegin
    {
        add => Subscribers.AddOnce(ref eventsFlushBegin, value);
        remove => Subscribers.Remove(ref eventsFlushBegin, value);
    }

    /// <summary>Raised when the server has confirmed a batch of game events.</summary>
    public event NetEvent.NetworkReceivedEventHandler? EventsReceived
    {
        add => Subscribers.AddOnce(ref eventsReceived, value);
        remove => Subscribers.Remove(ref eventsReceived, value);
    }

    public bool IsPendingEventsBatchListEmpty => waitingList is not { Events.Count: > 0 };

    /// <summary>
    /// Reports an action of the player to the server, with its details: <c>Tell("OnMove", ("x", 3), ("y", 5))</c>. Details without a value
    /// are omitted.
    /// </summary>
    public void Tell(string eventName, params ReadOnlySpan<(string Name, object? Value)> details) =>
        Tell(eventName, details, instant: false);

    /// <summary>Reports an action of the player to the server, with its details. Details without a value are omitted.</summary>
    /// <param name="instant">Whether to send the event immediately.</param>
    /// <param name="receivedCallback">Called when the server has confirmed the event.</param>
    public void Tell(string eventName, ReadOnlySpan<(string Name, object? Value)> details, bool instant = false,
        Action? receivedCallback = null)
    {
        var parameters = new Dictionary<string, string>();
        foreach (var (name, value) in details)
            if (value != null)
                parameters[name] = value.ToString()!;
        AddEvent(eventName, parameters, instant, receivedCallback: receivedCallback);
    }

    /// <summary>
    /// Reports an action of the player to the server and returns immediately. The event is dropped if the game has not started yet, or if
    /// the device's clock cannot be trusted.
    /// </summary>
    /// <param name="parameters">
    /// The details of the action. The event keeps this dictionary and adds the time ("cct"), so each call needs a new one.
    /// </param>
    /// <param name="instant">Whether to send the event immediately.</param>
    /// <param name="receivedCallback">Called when the server has confirmed the event.</param>
    public void AddEvent(string eventName, Dictionary<string, string> parameters, bool instant = false, Action? sentCallback = null,
        Action? receivedCallback = null) =>
        Add(eventName, parameters, instant, sentCallback, receivedCallback).LogFailure(this);

    async Task Add(string eventName, Dictionary<string, string> parameters, bool instant, Action? sentCallback, Action? receivedCallback)
    {
        Qeltlogger.Log($"AddEvent called for '{eventName}'.");
        // Measure the time first, because the following steps may take a while.
        var happenedAt = App.Clock.GetTimestamp();
        if (AppController.instance is not { loadingState: AppController.LoadingStates.loaderKilled })
        {
            Qeltlogger.LogWarning($"Add {eventName} failure. game not loaded completely.");
            return;
        }
        if (!await TimeManagerCore.ValidateTime())
        {
            Qeltlogger.LogWarning($"Add {eventName} failure because of TimeManager violation.");
            return;
        }
        await waitingListSemaphore.WaitAsync();
        try
        {
            if (IsDestroyed)
            {
                Qeltlogger.LogWarning($"Add {eventName} failure. The session has ended.");
                return;
            }
            var persistence = PersistanceScript.Instance;
            persistence.LastSequenceNumber++;
            Qeltlogger.Log($"Last sequence number is: {persistence.LastSequenceNumber}");
            var time = TimeManagerCore.GetTimestampAt(happenedAt);
            parameters.Add("cct", time.ToString());
            Queue(new()
            {
                Type = eventName,
                Timestamp = time,
                Parameters = parameters,
                SequenceNumber = persistence.LastSequenceNumber,
                instant = instant,
                sentCallback = sentCallback,
                receivedCallback = receivedCallback,
            });
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
        }
        finally
        {
            waitingListSemaphore.Release();
        }
    }

    void Queue(ObservableNetworkEvent added)
    {
        Qeltlogger.Log($"Adding Event to waiting list | SN: {added.SequenceNumber} | {added.Type}");
        if (_appController.freezePlayer)
            Qeltlogger.LogWarning("Player is freezed. Events will not be saved.");
        else
        {
            waitingList!.Events.Add(added);
            SaveEvents();
        }
        eventAdded.Raise(handler => handler(this, new(added)));
        if (added.instant || TrainingManager.IsLocked && added.Type == "OnTrainingProceed"
            || waitingList!.Events.Count >= _appController.appConfig.network_batch_threshold)
            StartFlushingBatchList();
    }

    /// <summary>Stores all events that the server has not confirmed on the device. The next log-in delivers them.</summary>
    public void SaveEvents()
    {
        if (TrainingManager.IsLocked || TrainingManager2.instance is { networkEventsLocked: true })
            return;
        var pending = new SortableEventBatch { Events = [.. sentList!.Events, .. waitingList!.Events] };
        UserManager.SaveUnsentEvents(account, pending.GetJson());
    }

    protected override Task OnLoaderKilled()
    {
        loopDelayCancellationTokenSource = new();
        account = _userManager.GetSalt();
        waitingList = new();
        // Only a visit to another city finds stored events here, because the log-in to the player's own city has already delivered them.
        // They must be sent first: the server ignores events with lower numbers than the highest that it knows.
        sentList = new() { Events = _userManager.GetRecoveryBatch().Events };
        _LAST_responses.Clear();
        SendTestEventsPeriodicallyIfEnabled().LogFailure(this);
        StartPeriodicSendLoop().LogFailure(this);
        return base.OnLoaderKilled();
    }

    protected override void OnDestroyed()
    {
        loopDelayCancellationTokenSource?.Cancel();
        (eventAdded, eventsFlushBegin, eventsReceived) = (null, null, null);
    }
}
