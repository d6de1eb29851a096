namespace Pellorin.Protocol;

/// <summary>Sends the player's actions to the server, as numbered game events in batches.</summary>
/// <remarks>Events that the server has not confirmed are also stored on the device, and the next log-in delivers them.</remarks>
public sealed partial class NetworkManager : LoadingStateHandler
{
    NetEvent.NetworkEventAddedHandler? eventAdded;
    NetEvent.NetworkEventsSentHandler? eventsFlushBegin;
    NetEvent.NetworkReceivedEventHandler? eventsReceived;

    /// <summary>The game events that the client has sent to the server at least once, but that the server has not confirmed yet.</summary>
    SortableEventBatch? sentList;

    /// <summary>The game events that the client has not sent to the server yet.</summary>
    SortableEventBatch? waitingList;

    /// <summary>The secret log-in key ("salt") of the account to which the game events belong.</summary>
    /// <remarks>The device may already have switched to another account.</remarks>
    string account = "";

    /// <summary>Ensures that only one task at a time changes the list of waiting game events.</summary>
    /// <remarks>Code that also sends a batch must acquire <see cref="flushEventSemaphore"/> first.</remarks>
    readonly SemaphoreQueue waitingListSemaphore = new(1, 1);

    public static NetworkManager? instance => Single<NetworkManager>.Instance;

    /// <summary>Raised when an action of the player has been added to the game events that wait to be sent to the server.</summary>
    /// <remarks>This happens some time after the call of <see cref="AddEvent"/>, never during the call.</remarks>
    public event NetEvent.NetworkEventAddedHandler? EventAdded
    {
        add => Subscribers.AddOnce(ref eventAdded, value);
        remove => Subscribers.Remove(ref eventAdded, value);
    }

    /// <summary>Raised right before a batch of game events (the player's actions) is sent to the server.</summary>
    public event NetEvent.NetworkEventsSentHandler? EventsFlushBegin
    {
        add => Subscribers.AddOnce(ref eventsFlushBegin, value);
        remove => Subscribers.Remove(ref eventsFlushBegin, value);
    }

    /// <summary>Raised when the server has confirmed a batch of game events (the player's actions).</summary>
    public event NetEvent.NetworkReceivedEventHandler? EventsReceived
    {
        add => Subscribers.AddOnce(ref eventsReceived, value);
        remove => Subscribers.Remove(ref eventsReceived, value);
    }

    public bool IsPendingEventsBatchListEmpty => waitingList is not { Events.Count: > 0 };

    /// <summary>Reports an action of the player to the server, for example <c>Tell("OnMove", ("x", 3), ("y", 5))</c>.</summary>
    /// <remarks>Details whose value is null are omitted.</remarks>
    public void Tell(string eventName, params ReadOnlySpan<(string Name, object? Value)> details) =>
        Tell(eventName, details, instant: false);

    /// <summary>
    /// Reports an action of the player to the server, immediately if <paramref name="instant"/> is true, or else with the next batch.
    /// </summary>
    /// <param name="details">Details whose value is null are omitted.</param>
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

    /// <summary>Reports an action of the player to the server, and returns without waiting for the response.</summary>
    /// <param name="parameters">
    /// The details of the action. The event keeps this dictionary and adds the time ("cct"), so each call needs a new one.
    /// </param>
    /// <param name="instant">Whether to send the event immediately.</param>
    /// <param name="receivedCallback">Called when the server has confirmed the event.</param>
    /// <remarks>The event is dropped if the game has not started yet, or if the device's clock cannot be trusted.</remarks>
    public void AddEvent(string eventName, Dictionary<string, string> parameters, bool instant = false, Action? sentCallback = null,
        Action? receivedCallback = null) =>
        Add(eventName, parameters, instant, sentCallback, receivedCallback).LogFailure(this);

    async Task Add(string eventName, Dictionary<string, string> parameters, bool instant, Action? sentCallback, Action? receivedCallback)
    {
        Qeltlogger.Log($"AddEvent called for '{eventName}'.");
        // Remember when the player acted before the following checks, because they may take a while.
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

    /// <summary>
    /// Stores the unconfirmed game events (the player's actions) on this device, so that the next log-in can send them to the server.
    /// </summary>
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
        // Stored events exist here only during a visit to another player's city, because the log-in to the player's own city has already
        // delivered them. They must be sent first: the server ignores an event if it has already received one with a higher number.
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
