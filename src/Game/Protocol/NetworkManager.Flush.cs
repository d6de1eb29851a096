using System.Net;
using Thrift.Protocol;

namespace Pellorin.Protocol;

// How batches go out, and what becomes of the answers. Once the session has ended nothing here sends, stores or asks any
// more: the events belong to the next log-in.
public sealed partial class NetworkManager
{
    /// <summary>One flush at a time.</summary>
    readonly SemaphoreQueue flushEventSemaphore = new(1, 1);

    /// <summary>What the next batch tells of the last one: "sentAt", "seqNum" and "response".</summary>
    readonly Dictionary<string, string> _LAST_responses = [];

    /// <summary>The server has refused a batch. Only the next log-in delivers events, the refused ones first.</summary>
    bool awaitsLogin;

    readonly ConcurrentHashSet<Guid> activeAgileFlushTokens = new();
    bool? previousAgileFlushingStatus;
    CancellationTokenSource? loopDelayCancellationTokenSource;

    /// <summary>Some screen shows live data, so batches go out more often.</summary>
    public bool agileFlushingEnabled => activeAgileFlushTokens.Count > 0;

    /// <summary>Sends what waits, unless nothing does. Ends with the server's answer, or when there was none.</summary>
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

    /// <summary>Flushes without making the caller wait.</summary>
    public void StartFlushingBatchList() => FlushBatchList().LogFailure(this);

    /// <summary>Ends as soon as nothing waits any more, which may be before the answer.</summary>
    public async Task SafelyBeginFlushingBatchList()
    {
        var flush = FlushBatchList();
        while (!flush.IsCompleted && !IsPendingEventsBatchListEmpty)
            await flush.WithTimeout(TimeSpan.FromMilliseconds(50));
    }

    /// <summary>
    /// For a log-in in the middle of the game, which may bring the session of another account. What waits is handed in first, and
    /// nothing is sent meanwhile. If a player was loaded, nothing more is sent at all until the game begins anew with him.
    /// </summary>
    public async Task HoldFor(Func<Task> logIn)
    {
        await FlushBatchList();
        await flushEventSemaphore.WaitAsync();
        try
        {
            var before = _userManager.loadedData;
            await logIn();
            awaitsLogin |= _userManager.Alive()?.loadedData != before;
        }
        finally
        {
            flushEventSemaphore.Release();
        }
    }

    /// <summary>Moves what waits to the sent events, behind those that went unacknowledged; whether there was any.</summary>
    async Task<bool> AssembleBatch()
    {
        await waitingListSemaphore.WaitAsync();
        try
        {
            if (IsDestroyed || awaitsLogin)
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
            // not left to the request, which may outlive this session and would ask in the next one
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
            Refuse(result);
    }

    /// <summary>An answer without a body takes the batch, too. A page that somebody else sends in its place does not.</summary>
    void Acknowledge(NetworkResult result)
    {
        var answer = ReadAnswer(result.data ?? []);
        if (answer == null && result.data is { Length: > 0 })
        {
            AskForReload();
            return;
        }
        var received = sentList!.Events;
        sentList.Events = [];
        SaveEvents();
        Call(received, taken => taken.receivedCallback);
        if (eventsReceived == null)
            return;
        if (answer == null)
            AskForReload();
        else
            eventsReceived.Raise(handler => handler(this, new(answer)));
    }

    static NetworkResultData? ReadAnswer(byte[] data)
    {
        try
        {
            // records end with a zero; a text never does, but may begin like a record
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

    void Refuse(NetworkResult result)
    {
        Qeltlogger.LogError($"Received logical error {result.response} on event/fire.");
        Qeltlogger.Log("Will keep all pending events for the next log-in and reload the game.");
        awaitsLogin = true;
        AskForReload();
    }

    /// <summary>For when the server does not have what the player did: its own word of him puts that right.</summary>
    internal static void AskForReload() =>
        _gameManager.OpenReloadGamePopUp("flush_batch_list_error_title", "flush_batch_list_error_message", "retry_button", "");

    /// <summary>Forgets all events that the server has not taken. The stored copy stays for the next log-in.</summary>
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

    /// <summary>Runs the callbacks that events have. Those of stored events are gone.</summary>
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
                await TimeManagerCore.ValidateTime(); // after a sleep the line comes up late, and this waits for it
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

    /// <summary>Makes batches go out more often, until the token is given back.</summary>
    public Guid RequestAgileFlushStart()
    {
        var token = Guid.NewGuid();
        activeAgileFlushTokens.Add(token);
        UpdateAgileFlushStatus();
        return token;
    }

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
        loopDelayCancellationTokenSource?.Cancel(); // flushes now, and goes on at the new pace
        previousAgileFlushingStatus = agileFlushingEnabled;
        Qeltlogger.Log("Agile flushing " + (agileFlushingEnabled ? "enabled" : "disabled"));
    }
}
