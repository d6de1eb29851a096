namespace Pellorin.Protocol;

/// <summary>
/// Reports the player's actions to the server as numbered events, in batches. An event waits, is sent, and stays until the
/// server has it; a copy of all that the server may not have is on the device and goes with the next log-in.
/// </summary>
public sealed partial class NetworkManager : LoadingStateHandler
{
    NetEvent.NetworkEventAddedHandler? eventAdded;
    NetEvent.NetworkEventsSentHandler? eventsFlushBegin;
    NetEvent.NetworkReceivedEventHandler? eventsReceived;

    /// <summary>Posted at least once, and not acknowledged.</summary>
    SortableEventBatch? sentList;

    /// <summary>Queued since the last flush.</summary>
    SortableEventBatch? waitingList;

    /// <summary>Whose events these are. The device may already have switched to another account.</summary>
    string account = "";

    /// <summary>Guards the waiting list. A flush takes its own lock first.</summary>
    readonly SemaphoreQueue waitingListSemaphore = new(1, 1);

    public static NetworkManager? instance => Single<NetworkManager>.Instance;

    /// <summary>An event has been queued. That happens some time after the call of <see cref="AddEvent"/>, never inside it.</summary>
    public event NetEvent.NetworkEventAddedHandler? EventAdded
    {
        add => Subscribers.AddOnce(ref eventAdded, value);
        remove => Subscribers.Remove(ref eventAdded, value);
    }

    /// <summary>A batch is about to be sent.</summary>
    public event NetEvent.NetworkEventsSentHandler? EventsFlushBegin
    {
        add => Subscribers.AddOnce(ref eventsFlushBegin, value);
        remove => Subscribers.Remove(ref eventsFlushBegin, value);
    }

    /// <summary>The server has taken a batch.</summary>
    public event NetEvent.NetworkReceivedEventHandler? EventsReceived
    {
        add => Subscribers.AddOnce(ref eventsReceived, value);
        remove => Subscribers.Remove(ref eventsReceived, value);
    }

    public bool IsPendingEventsBatchListEmpty => waitingList is not { Events.Count: > 0 };

    /// <summary>
    /// Reports an action of the player, with its details: <c>Tell("OnMove", ("x", 3), ("y", 5))</c>. One without a value is left out.
    /// </summary>
    public void Tell(string eventName, params ReadOnlySpan<(string Name, object? Value)> details) => Tell(eventName, details, instant: false);

    /// <inheritdoc cref="AddEvent"/>
    public void Tell(string eventName, ReadOnlySpan<(string Name, object? Value)> details, bool instant = false, Action? receivedCallback = null)
    {
        var parameters = new Dictionary<string, string>();
        foreach (var (name, value) in details)
            if (value != null)
                parameters[name] = value.ToString()!;
        AddEvent(eventName, parameters, instant, receivedCallback: receivedCallback);
    }

    /// <summary>
    /// Reports an action of the player, without making the caller wait. Before the game has started, and while the device's
    /// clock is in doubt, events are refused.
    /// </summary>
    /// <param name="parameters">A new map for each call: the event keeps it and adds "cct", the time.</param>
    /// <param name="instant">Sends the event at once.</param>
    /// <param name="receivedCallback">Called when the server has taken the event.</param>
    public void AddEvent(string eventName, Dictionary<string, string> parameters, bool instant = false, Action? sentCallback = null,
        Action? receivedCallback = null) =>
        Add(eventName, parameters, instant, sentCallback, receivedCallback).LogFailure(this);

    async Task Add(string eventName, Dictionary<string, string> parameters, bool instant, Action? sentCallback, Action? receivedCallback)
    {
        Qeltlogger.Log($"AddEvent called for '{eventName}'.");
        var happenedAt = App.Clock.GetTimestamp(); // what follows may take a while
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
            var time = TimeManagerCore.TimestampOf(happenedAt);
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

    /// <summary>Stores a copy of all events that the server may not have. The next log-in delivers it.</summary>
    public void SaveEvents()
    {
        if (TrainingManager.IsLocked || TrainingManager2.instance is { networkEventsLocked: true })
            return;
        var pending = new SortableEventBatch { Events = [.. sentList!.Events, .. waitingList!.Events] };
        UserManager.KeepEvents(account, pending.GetJson());
    }

    protected override Task OnLoaderKilled()
    {
        loopDelayCancellationTokenSource = new();
        account = _userManager.GetSalt();
        waitingList = new();
        // Only a visit finds events here: the log-in of the own city has delivered them. They go first, since the server
        // ignores numbers below the highest that it knows.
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
