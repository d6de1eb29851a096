using System.Net;
using Thrift.Protocol;

namespace Pellorin.Protocol;

// This part of the class sends batches of game events and processes the server's responses. After the end of the session it neither sends
// nor stores events, because the next log-in delivers them.
public sealed partial class NetworkManager
{
    /// <summary>Ensures that only one batch of game events is sent to the server at a time.</summary>
    readonly SemaphoreQueue flushEventSemaphore = new(1, 1);

    /// <summary>Facts about the last batch of game events, which the client reports to the server with the next batch.</summary>
    /// <remarks>Contains the time of sending ("sentAt"), the last sequence number ("seqNum") and the HTTP status ("response").</remarks>
    readonly Dictionary<string, string> _LAST_responses = [];

    /// <summary>
    /// Whether no game events are sent until the next log-in, because the server has rejected a batch or another account was loaded.
    /// </summary>
    /// <remarks>The next log-in delivers all events, the rejected ones first.</remarks>
    bool isSendingSuspended;

    readonly ConcurrentHashSet<Guid> activeAgileFlushTokens = new();
    bool? previousAgileFlushingStatus;
    CancellationTokenSource? loopDelayCancellationTokenSource;

    /// <summary>Whether the client currently sends game events to the server at shorter intervals than usual.</summary>
    /// <remarks>Screens with live data request this while they are open.</remarks>
    public bool agileFlushingEnabled => activeAgileFlushTokens.Count > 0;

    /// <summary>Sends all waiting game events (the player's actions) to the server, and waits for the response.</summary>
    /// <remarks>If the request fails, the task also completes without an exception.</remarks>
    public async Task FlushBatchList()
    {
        if (IsDestroyed)
            return;
        if (_appController.freezePlayer)
        {
            Qeltlogger.LogWarning("Player is freezed. FlushBatchList will return.");
            return;
        }
        if (TrainingManager2.instance is { networkEventsLocked: true })
            return;
        await flushEventSemaphore.WaitAsync();
        try
        {
            if (await AssembleBatch())
                await PostBatch();
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"FlushBatchList failed: {error}");
        }
        finally
        {
            flushEventSemaphore.Release();
        }
    }

    /// <summary>Starts to send all waiting game events (the player's actions) to the server, without waiting for the response.</summary>
    public void StartFlushingBatchList() => FlushBatchList().LogFailure(this);

    /// <summary>
    /// Sends all waiting game events (the player's actions) to the server, and waits until they are on their way, but not for the response.
    /// </summary>
    public async Task SafelyBeginFlushingBatchList()
    {
        var flush = FlushBatchList();
        while (!flush.IsCompleted && !IsPendingEventsBatchListEmpty)
            await flush.WithTimeout(TimeSpan.FromMilliseconds(50));
    }

    /// <summary>Runs a log-in while the player is playing, and sends no game events to the server until the log-in has finished.</summary>
    /// <remarks>
    /// Waiting events are sent before the log-in, because it may switch to another account. If the log-in loads a player, no more events
    /// are sent until the game reloads with that player.
    /// </remarks>
    public async Task RunWithoutSending(Func<Task> logIn)
    {
        await FlushBatchList();
        await flushEventSemaphore.WaitAsync();
        try
        {
            var before = _userManager.loadedData;
            await logIn();
            isSendingSuspended |= _userManager.Alive()?.loadedData != before;
        }
        finally
        {
            flushEventSemaphore.Release();
        }
    }

    /// <summary>Moves all waiting game events to the batch for the next request, and returns whether a request should be sent.</summary>
    /// <remarks>The batch starts with the events that the server has not confirmed yet.</remarks>
    async Task<bool> AssembleBatch()
    {
        await waitingListSemaphore.WaitAsync();
        try
        {
            if (IsDestroyed || isSendingSuspended)
                return false;
            if (IsPendingEventsBatchListEmpty)
            {
                Qeltlogger.Log("FlushBatchList: no events present. will return.");
                return false;
            }
            var state = new PlayerState(_player);
            var moved = waitingList!.Events;
            waitingList.Events = [];
            sentList!.Events.AddRange(moved);
            sentList.PlayerCurrentState = state;
            eventsFlushBegin.Raise(handler => handler(this, new(sentList)));
            foreach (var (key, value) in _LAST_responses)
                sentList.Events[0].Parameters[key] = value;
            LogEventBatch(moved);
            Call(moved, sent => sent.sentCallback);
            _LAST_responses.Clear();
            _LAST_responses["sentAt"] = TimeManagerCore.UtcNowTimestamp.ToString();
            _LAST_responses["seqNum"] = sentList.Events[^1].SequenceNumber.ToString();
            return true;
        }
        finally
        {
            waitingListSemaphore.Release();
        }
    }

    async Task PostBatch()
    {
        NetworkResult result;
        try
        {
            result = await SendRequestWrapper.SendAsync(_appController.baseURL + AppConfig.DEF_FIRE_EVENT, sentList!.GetBytes(),
                Request.RequestType.POST, Request.ContentType.PARAMETERS, reloadOnServerFailure: false, null);
        }
        catch (NetworkRequestException error) when (!IsDestroyed)
        {
            // This method handles the error instead of the request. The request may fail after this session has ended, and would then open
            // the error popup in the next session.
            if (error.networkResult.status != NetworkResult.NetworkResultStatus.GameSessionInvalidated)
                _gameManager.HandleServerErrorCode(error.networkResult.response, error.networkResult.status);
            throw;
        }
        if (IsDestroyed)
            return;
        _LAST_responses["response"] = result.response.ToString();
        if (result.response == HttpStatusCode.OK)
            Acknowledge(result);
        else
            HandleRejection(result);
    }

    /// <summary>
    /// Removes the game events that the server has confirmed, and raises <see cref="EventsReceived"/> with the server's response.
    /// </summary>
    /// <remarks>
    /// An empty response also confirms the events. Data that is not a record does not: it may come from somewhere else, such as the log-in
    /// page of a public network.
    /// </remarks>
    void Acknowledge(NetworkResult result)
    {
        var answer = ReadAnswer(result.data ?? []);
        if (answer == null && result.data is { Length: > 0 })
        {
            ShowReloadPopup();
            return;
        }
        var received = sentList!.Events;
        sentList.Events = [];
        SaveEvents();
        Call(received, taken => taken.receivedCallback);
        if (eventsReceived == null)
            return;
        if (answer == null)
            ShowReloadPopup();
        else
            eventsReceived.Raise(handler => handler(this, new(answer)));
    }

    static NetworkResultData? ReadAnswer(byte[] data)
    {
        try
        {
            // The data of a record always ends with a 0 byte, and a text never does. Without this check, the start of a web page could be
            // read as a record.
            return data is [.., not 0]
                ? throw new TProtocolException(TProtocolException.INVALID_DATA, "It is no record.")
                : ThriftCodec.FromBytes<NetworkResultData>(data);
        }
        catch (TProtocolException error)
        {
            Qeltlogger.LogError($"Failed to deserialized thrift data: {error}");
            return null;
        }
    }

    void HandleRejection(NetworkResult result)
    {
        Qeltlogger.LogError($"Received logical error {result.response} on event/fire.");
        Qeltlogger.Log("Will keep all pending events for the next log-in and reload the game.");
        isSendingSuspended = true;
        ShowReloadPopup();
    }

    /// <summary>Asks the player to reload the game, because the server has not accepted all of the player's actions.</summary>
    /// <remarks>The reload loads the state that the server knows.</remarks>
    internal static void ShowReloadPopup() =>
        _gameManager.OpenReloadGamePopUp("flush_batch_list_error_title", "flush_batch_list_error_message", "retry_button", "");

    /// <summary>
    /// Discards the unconfirmed game events (the player's actions) in memory, but keeps their stored copy for the next log-in.
    /// </summary>
    public async Task ClearAndIgnoreBatchEventList()
    {
        if (waitingList == null)
            return;
        await waitingListSemaphore.WaitAsync();
        Qeltlogger.Log("Clearing (ignoring) batch list...");
        waitingList.Events = [];
        sentList!.Events = [];
        waitingListSemaphore.Release();
    }

    /// <summary>
    /// Runs a callback of each given game event. The function <paramref name="callback"/> selects which one, for example
    /// <c>receivedCallback</c>.
    /// </summary>
    /// <remarks>Events that were loaded from the device have no callbacks.</remarks>
    static void Call(List<NetworkEvent> events, Func<ObservableNetworkEvent, Action?> callback)
    {
        foreach (var networkEvent in events.OfType<ObservableNetworkEvent>())
            callback(networkEvent).Raise(call => call());
    }

    static void LogEventBatch(List<NetworkEvent> events)
    {
        var lines = events.SelectMany(networkEvent => (string[])
        [
            $"   type: {networkEvent.Type}, ",
            $"   sequenceNumber: {networkEvent.SequenceNumber}, ",
            $"   timestamp: {networkEvent.Timestamp}, ",
            $"   params: [ {string.Join(", ", networkEvent.Parameters.Select(pair => $"{pair.Key}: {pair.Value}"))} ]",
            "",
        ]);
        Qeltlogger.Log(string.Join("\n", ["Sent -> events: [", .. lines, "]"]));
    }

    async Task StartPeriodicSendLoop()
    {
        while (!IsDestroyed && AppController.instance is { appConfig: var config })
        {
            try
            {
                var seconds = agileFlushingEnabled ? config.network_batch_agile_timeout : config.network_batch_timeout;
                await WaitForNextFlush(TimeSpan.FromSeconds(Math.Max(1, seconds)));
                // After the computer has slept, the network connection takes a while to return. ValidateTime waits until the server
                // responds.
                await TimeManagerCore.ValidateTime();
                StartFlushingBatchList();
            }
            catch (Exception error)
            {
                Qeltlogger.LogException(error);
                loopDelayCancellationTokenSource = new();
                await Task.Delay(TimeSpan.FromSeconds(5), App.Clock);
            }
        }
    }

    async Task WaitForNextFlush(TimeSpan time)
    {
        var source = loopDelayCancellationTokenSource!;
        await Task.Delay(time, App.Clock, source.Token)
            .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (source.IsCancellationRequested)
            loopDelayCancellationTokenSource = new();
    }

    /// <summary>
    /// Makes the client send game events to the server at shorter intervals, until the returned token is passed to
    /// <see cref="RequestAgileFlushStop"/>.
    /// </summary>
    public Guid RequestAgileFlushStart()
    {
        var token = Guid.NewGuid();
        activeAgileFlushTokens.Add(token);
        UpdateAgileFlushStatus();
        return token;
    }

    /// <summary>Lets the client send game events at the normal interval again, unless another caller still needs the shorter one.</summary>
    /// <param name="token">The token that <see cref="RequestAgileFlushStart"/> has returned to the caller.</param>
    public void RequestAgileFlushStop(Guid token)
    {
        if (activeAgileFlushTokens.Remove(token))
            UpdateAgileFlushStatus();
        else
            Qeltlogger.LogWarning($"Agile flush token {token} was not found. Will ignore it.");
    }

    void UpdateAgileFlushStatus()
    {
        if (previousAgileFlushingStatus == agileFlushingEnabled)
            return;
        // Canceling the current pause between two batches sends the waiting events now, and lets the next pause have the new length.
        loopDelayCancellationTokenSource?.Cancel();
        previousAgileFlushingStatus = agileFlushingEnabled;
        Qeltlogger.Log("Agile flushing " + (agileFlushingEnabled ? "enabled" : "disabled"));
    }
}
