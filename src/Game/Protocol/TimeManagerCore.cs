using System.Net;
using static Pellorin.Protocol.NetworkResult;

namespace Pellorin.Protocol;

/// <summary>
/// The game's time, which is the server's: the device's clock, corrected. A device clock that is moved while the game runs
/// ends the session: from time to time and before every game event it is compared with a stopwatch, and after a pause
/// with the server's.
/// </summary>
public static class TimeManagerCore
{
    const int maximumTimesyncRequestTriesCount = 4;
    const int maximumTimesyncRequestTriesCountOnLoad = 8;

    static readonly TimeSpan maxAcceptableTimeDifference = TimeSpan.FromSeconds(5);
    static readonly TimeSpan periodicValidationPeriod = TimeSpan.FromSeconds(30);
    static readonly TimeSpan maxAcceptableTimeRefreshDelta = TimeSpan.FromSeconds(10);
    static readonly TimeSpan maximumAcceptedTimesyncDelay = TimeSpan.FromSeconds(8);
    static readonly TimeSpan delayBetweenTimesyncRequestRetries = TimeSpan.FromSeconds(4);

    static TimeSpan timeDifference;
    static DateTime timeValidationStopwatchStartTime;
    static long? timeValidationStopwatch; // The clock's time stamp at the start.

    /// <summary>Whether the clock can be trusted. Open from a pause until the server's time is known again.</summary>
    static TaskCompletionSource<bool>? validationTcs;

    static CancellationTokenSource? initializationCancellationTokenSource, refreshTimeDeltaCancellationTokenSource;
    static ITimer? periodicValidationTimer;
    static bool isGameAlreadyReloading;

    static TimeManagerCore() => App.Starting += Reset;

    public static DateTime UtcNow => DeviceUtcNow + timeDifference;

    /// <summary>Whole seconds since 1970.</summary>
    public static int UtcNowTimestamp => ToTimestamp(UtcNow);

    /// <summary>When the player's day began, likewise.</summary>
    public static int LastMidnight =>
        UtcNowTimestamp - (int)TimeZoneInfo.ConvertTimeFromUtc(UtcNow, App.Clock.LocalTimeZone).TimeOfDay.TotalSeconds;

    /// <summary>The time of a moment that was taken with <see cref="TimeProvider.GetTimestamp"/>, as it is known by now.</summary>
    public static int TimestampOf(long moment) => ToTimestamp(UtcNow - App.Clock.GetElapsedTime(moment));

    static bool gameSuspended => App.IsPaused;
    static DateTime DeviceUtcNow => App.Clock.GetUtcNow().UtcDateTime;

    static int ToTimestamp(DateTime time) => (int)Math.Floor((time - DateTime.UnixEpoch).TotalSeconds);

    /// <summary>Asks the server for its time at the start of a session.</summary>
    public static async Task Initialize()
    {
        try
        {
            // an older session's questions end here
            initializationCancellationTokenSource?.Cancel();
            refreshTimeDeltaCancellationTokenSource?.Cancel();
            StopPeriodicValidation();
            isGameAlreadyReloading = false;
            initializationCancellationTokenSource = new();
            var cancellation = initializationCancellationTokenSource.Token;
            var serverTime = await GetServerUtcTime(maximumTimesyncRequestTriesCountOnLoad, cancellation);
            if (cancellation.IsCancellationRequested)
                return;
            if (serverTime == null)
            {
                AnalyticController.Instance.LogEvent("TimeManagerCoreServerNotAvailableOnLoad");
                Qeltlogger.LogError("TimeDifferenceViolation: Server not available on load. Will reload.");
                ReloadGame();
                return;
            }
            timeDifference = serverTime.Value - DeviceUtcNow;
            StartValidationStopwatch();
            Qeltlogger.Log($"TimeManager.Initialize(): Server time is {serverTime}, time difference with client is {timeDifference}");
            // not left to pause and resume alone, which nobody hears between two sessions
            if (gameSuspended)
                OnApplicationSuspend();
            else
            {
                validationTcs?.TrySetResult(true);
                validationTcs = new();
                validationTcs.SetResult(true);
            }
            periodicValidationTimer = App.Clock.CreateTimer(_ => App.MainThread.Post(PeriodicValidationTimer_Tick, null),
                null, periodicValidationPeriod, periodicValidationPeriod);
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
        }
    }

    /// <summary>Whether the device's clock can be trusted now. During a pause the answer waits for the server's time.</summary>
    public static async Task<bool> ValidateTime()
    {
        if (isGameAlreadyReloading)
            return false;
        if (validationTcs == null)
            return true;
        if (!await validationTcs.Task)
        {
            Qeltlogger.LogError("TimeDifferenceViolation: Server validation did not pass.");
            return false;
        }
        if (timeValidationStopwatch is not { } startedAt)
            return true;
        var gap = (DeviceUtcNow - timeValidationStopwatchStartTime - App.Clock.GetElapsedTime(startedAt)).Duration();
        if (gap > maxAcceptableTimeDifference)
        {
            var limit = maxAcceptableTimeDifference.TotalMilliseconds;
            AnalyticController.Instance.LogEvent("TimeManagerCoreTimeDifferenceViolation", new()
            {
                ["Reason"] = "StopwatchViolation",
                ["StopwatchTimeDifferenceSecs"] = Math.Round(gap.TotalSeconds).ToString(),
            });
            Qeltlogger.LogWarning($"time difference is {gap.TotalMilliseconds} ms which is greater than {limit} ms.");
            Qeltlogger.LogError($"TimeDifferenceViolation: Time difference exceeded {limit} ms.");
            ReloadGame();
            return false;
        }
        StartValidationStopwatch();
        Qeltlogger.Log($"Current time is {UtcNow}.");
        return true;
    }

    public static void OnApplicationSuspend()
    {
        refreshTimeDeltaCancellationTokenSource?.Cancel();
        if (validationTcs is not { Task.IsCompleted: false })
            validationTcs = new();
    }

    public static void OnApplicationResume()
    {
        OnApplicationSuspend(); // a machine that slept did not say so before
        refreshTimeDeltaCancellationTokenSource = new();
        RefreshTimeDelta(refreshTimeDeltaCancellationTokenSource.Token).LogFailure(nameof(TimeManagerCore));
    }

    static async Task RefreshTimeDelta(CancellationToken cancellation)
    {
        var serverTime = await GetServerUtcTime(maximumTimesyncRequestTriesCount, cancellation);
        if (cancellation.IsCancellationRequested)
            return; // the next resume decides, or the next session
        if (serverTime == null)
        {
            AnalyticController.Instance.LogEvent("TimeManagerCoreServerNotAvailable");
            Qeltlogger.LogError("TimeDifferenceViolation: Server not available. Will reload.");
            ReloadGame();
            return;
        }
        var newDiff = serverTime.Value - DeviceUtcNow;
        var prevDiff = timeDifference;
        var delta = (newDiff - prevDiff).Duration();
        Qeltlogger.Log($"Application resumed, new time diff is {newDiff} and previous time diff was {prevDiff}. "
            + $"Server time is {serverTime}.");
        timeDifference = newDiff;
        StartValidationStopwatch();
        if (delta > maxAcceptableTimeRefreshDelta)
        {
            AnalyticController.Instance.LogEvent("TimeManagerCoreTimeDifferenceViolation", new()
            {
                ["Reason"] = "TimeDiffDeltaViolation",
                ["PrevTimeDiff"] = prevDiff.ToString(@"dd\.hh\:mm\:ss"),
                ["NewTimeDiff"] = newDiff.ToString(@"dd\.hh\:mm\:ss"),
                ["TimeDiffDelta"] = Math.Round(delta.TotalSeconds).ToString(),
            });
            Qeltlogger.LogError("TimeDifferenceViolation: after app resume");
            ReloadGame();
            return;
        }
        validationTcs?.TrySetResult(true);
    }

    /// <summary>The server's time, or none when no try brought one. The time that the answer travels is not counted.</summary>
    static async Task<DateTime?> GetServerUtcTime(int tries, CancellationToken cancellation)
    {
        for (var i = 0; i < tries && !cancellation.IsCancellationRequested; i++)
        {
            var startedAt = App.Clock.GetTimestamp();
            Qeltlogger.Log("Sending timesync request...");
            var result = await SendTimesync();
            var elapsed = App.Clock.GetElapsedTime(startedAt);
            if (result.status == NetworkResultStatus.Ok && elapsed > maximumAcceptedTimesyncDelay)
            {
                Qeltlogger.LogWarning($"Timesync maximum delay exceeded(was {(long)elapsed.TotalMilliseconds} ms which is more than "
                    + $"{maximumAcceptedTimesyncDelay.TotalMilliseconds} ms).");
                continue;
            }
            if (result.status == NetworkResultStatus.Ok && ReadServerTime(result.data) is { } time)
                return time;
            Qeltlogger.LogWarning($"Timesync returned with result {result.status}.");
            await Task.Delay(delayBetweenTimesyncRequestRetries, App.Clock);
        }
        return null;
    }

    static async Task<NetworkResult> SendTimesync()
    {
        try
        {
            var url = AppController.instance!.baseURL + AppConfig.DEF_SYNC_TIME;
            return await SendRequestWrapper.SendAsync(url, "", Request.RequestType.POST,
                Request.ContentType.PARAMETERS, maximumTryCount: 1, reloadOnServerFailure: false, null);
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"Timesync request failed: {error}");
            return (error as NetworkRequestException)?.networkResult
                ?? new(HttpStatusCode.InternalServerError, NetworkResultStatus.ServerError, GameManager.CurrentSessionGuid);
        }
    }

    /// <summary>None for an answer that says no time: it is as good as no answer.</summary>
    static DateTime? ReadServerTime(byte[]? data)
    {
        try
        {
            var answer = ThriftCodec.FromBytes<NetworkResultData>(data ?? []);
            return answer.IsSet.serverTime ? DateTime.UnixEpoch.AddSeconds(answer.ServerTime) : null;
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
            return null;
        }
    }

    static void StartValidationStopwatch()
    {
        timeValidationStopwatchStartTime = DeviceUtcNow;
        timeValidationStopwatch = App.Clock.GetTimestamp();
    }

    static void PeriodicValidationTimer_Tick(object? state) => ValidatePeriodically().LogFailure(nameof(TimeManagerCore));

    static async Task ValidatePeriodically()
    {
        if (!gameSuspended && !await ValidateTime())
            StopPeriodicValidation();
    }

    static void StopPeriodicValidation()
    {
        periodicValidationTimer?.Dispose();
        periodicValidationTimer = null;
    }

    /// <summary>Lets the player restart the game, once in a session; until then no event is accepted.</summary>
    static void ReloadGame()
    {
        validationTcs?.TrySetResult(false);
        if (isGameAlreadyReloading)
        {
            Qeltlogger.Log("TimeManager: Reload game request received and ignored as the game is already reloading.");
            return;
        }
        isGameAlreadyReloading = true;
        validationTcs = null;
        AnalyticController.Instance.LogReloadEvent("TimeManagerViolation");
        var popup = PopupManager.instance!.AddNotice("time_violation_title", "time_violation_message", "time_violation_button");
        popup.OnAccept += ReloadPopup_ButtonHandler;
        popup.OnCancel += ReloadPopup_ButtonHandler;
        ServerSelector.SelectBestServer();
    }

    static void ReloadPopup_ButtonHandler(BaseConfirmPopup sender, BaseConfirmPopup.BasePopupArgs args)
    {
        Qeltlogger.Log("TimeManager: Reloading the game...");
        GameManager.instance!.Reload(newSession: true);
    }

    static void Reset()
    {
        StopPeriodicValidation();
        initializationCancellationTokenSource?.Cancel();
        refreshTimeDeltaCancellationTokenSource?.Cancel();
        (timeDifference, timeValidationStopwatch, validationTcs) = (default, null, null);
        isGameAlreadyReloading = false;
    }
}
