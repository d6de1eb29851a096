using System.Net;
using static Pellorin.Protocol.NetworkResult;

namespace Pellorin.Protocol;

/// <summary>Provides the server's current time, and detects when the device's clock is changed while the game is running.</summary>
/// <remarks>
/// The server's time is calculated from the device's clock. That clock is compared with a stopwatch regularly and before each game event,
/// and with the server's time after a pause. If it was changed, the player must reload the game.
/// </remarks>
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
    // Taken from the game's own clock at the same moment as timeValidationStopwatchStartTime, to detect changes of the device's clock.
    static long? timeValidationStopwatch;

    /// <summary>A task that returns whether the device's clock can be trusted.</summary>
    /// <remarks>From the start of a pause of the game, the task is not completed until the server's time is known again.</remarks>
    static TaskCompletionSource<bool>? validationTcs;

    static CancellationTokenSource? initializationCancellationTokenSource, refreshTimeDeltaCancellationTokenSource;
    static ITimer? periodicValidationTimer;
    static bool isGameAlreadyReloading;

    static TimeManagerCore() => App.Starting += Reset;

    /// <summary>The current time of the server.</summary>
    public static DateTime UtcNow => DeviceUtcNow + timeDifference;

    /// <summary>The current time of the server, in whole seconds since 1970.</summary>
    public static int UtcNowTimestamp => ToTimestamp(UtcNow);

    /// <summary>The time of the last midnight in the player's time zone, in seconds since 1970.</summary>
    public static int LastMidnight =>
        UtcNowTimestamp - (int)TimeZoneInfo.ConvertTimeFromUtc(UtcNow, App.Clock.LocalTimeZone).TimeOfDay.TotalSeconds;

    /// <summary>Converts an earlier time stamp of the game's own clock to the server's time, in seconds since 1970.</summary>
    /// <param name="moment">A time stamp from <see cref="TimeProvider.GetTimestamp"/>.</param>
    public static int GetTimestampAt(long moment) => ToTimestamp(UtcNow - App.Clock.GetElapsedTime(moment));

    static bool gameSuspended => App.IsPaused;
    static DateTime DeviceUtcNow => App.Clock.GetUtcNow().UtcDateTime;

    static int ToTimestamp(DateTime time) => (int)Math.Floor((time - DateTime.UnixEpoch).TotalSeconds);

    /// <summary>
    /// Requests the server's time at the start of a session, so that the game can calculate it from the device's clock later.
    /// </summary>
    public static async Task Initialize()
    {
        try
        {
            // Stop the checks of an earlier session.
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
            // The game may have been paused or resumed between two sessions, when no component could report it. So the state is also set
            // here.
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

    /// <summary>Whether the device's clock can be trusted, because it has not been changed while the game was running.</summary>
    /// <remarks>After a pause of the game, the result is delayed until the server has sent its time.</remarks>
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
        // A computer that goes to sleep does not report the start of the pause, so the game treats the pause as if it started now.
        OnApplicationSuspend();
        refreshTimeDeltaCancellationTokenSource = new();
        RefreshTimeDelta(refreshTimeDeltaCancellationTokenSource.Token).LogFailure(nameof(TimeManagerCore));
    }

    static async Task RefreshTimeDelta(CancellationToken cancellation)
    {
        var serverTime = await GetServerUtcTime(maximumTimesyncRequestTriesCount, cancellation);
        if (cancellation.IsCancellationRequested)
            return; // The request was canceled. The next resume or the next session checks the time again.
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

    /// <summary>Requests the server's time, or returns null if all attempts have failed.</summary>
    /// <remarks>The time that the response needs to arrive is ignored.</remarks>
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

    /// <summary>Reads the server's time from its response, or returns null if the response does not contain it.</summary>
    /// <remarks>Null counts as a failed attempt.</remarks>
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

    /// <summary>Asks the player to reload the game, because the game cannot determine the server's time reliably any more.</summary>
    /// <remarks>This happens only once in each session. Until the reload, the player's actions are not sent to the server.</remarks>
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
