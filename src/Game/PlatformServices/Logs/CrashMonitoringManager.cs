using static Pellorin.Players.UserPrefs;

namespace Pellorin.PlatformServices;

/// <summary>Detects that the game crashed when it last ran, and reports the crash to the server together with the log files.</summary>
/// <remarks>
/// While the game is in front, it keeps a record on this device. Every orderly exit deletes the record, so a remaining record means a
/// crash.
/// </remarks>
public sealed class CrashMonitoringManager : DravelObject, IAppFocusHook, IAppPauseHook, IAppQuitHook
{
    const float StatusResaveRateSeconds = 3;

    static DateTimeOffset appStartTime;
    static bool isInitialized;

    static CrashMonitoringManager() => App.Starting += () => isInitialized = false;

    protected override Task OnCreated()
    {
        // A record that remains after the game has ended would look like a crash. This component does not exist between two sessions, so it
        // deletes the record before the session ends.
        _gameManager.OnStartingGameRestart += GracefulPauseOrExit;
        if (!isInitialized)
        {
            (isInitialized, appStartTime) = (true, App.Clock.GetUtcNow());
            // This call reads the record of the last run, so it must come before StartPeriodicMonitoring, which replaces the record.
            CheckForCrashOnPreviousRun().LogFailure(this);
        }
        StartPeriodicMonitoring();
        return base.OnCreated();
    }

    public void OnAppFocus(bool focused) => Follow(focused);

    public void OnAppPause(bool paused) => Follow(!paused);

    public void OnAppQuit() => GracefulPauseOrExit();

    void Follow(bool isInFront)
    {
        if (isInFront)
            StartPeriodicMonitoring();
        else
            GracefulPauseOrExit();
    }

    void StartPeriodicMonitoring()
    {
        CancelDelay(UpdateRunningStateLog);
        UpdateRunningStateLog();
        Repeat(UpdateRunningStateLog, StatusResaveRateSeconds, StatusResaveRateSeconds);
        Qeltlogger.LogInfo("CrashMonitoringManager: StartPeriodicMonitoring() completed.");
    }

    public void UpdateRunningStateLog() => UserPrefs.SetString(prefKey.crash_monitor_state_info, GetStateString());

    void GracefulPauseOrExit()
    {
        CancelDelay(UpdateRunningStateLog);
        if (AppController.instance != null)
            UserPrefs.DeleteKey(prefKey.crash_monitor_state_info);
        Qeltlogger.LogInfo("CrashMonitoringManager: GracefulPauseOrExit() completed.");
    }

    public string GetStateString()
    {
        var now = App.Clock.GetUtcNow();
        return $"Status:Ok,CurrentTime:{now.DateTime:G},AppStartTime:{appStartTime.DateTime:G},ElapsedTimeSinceStart:{now - appStartTime},"
            + $"DeviceModel:{App.Platform.Device.ModelName},OS:{Toolbox.GetDeviceOSVersion()},"
            + $"Market:{AppController.instance?.market.ToString() ?? "unknown"}";
    }

    async Task CheckForCrashOnPreviousRun()
    {
        Qeltlogger.LogInfo("CrashMonitoringManager: Checking for crashes on previous run...");
        var prevState = UserPrefs.GetString(prefKey.crash_monitor_state_info);
        if (string.IsNullOrWhiteSpace(prevState))
            return;
        Qeltlogger.LogInfo($"CrashMonitoringManager: crash_monitor_state_info is not empty. it contains: '{prevState}'");
        Qeltlogger.LogWarning("CrashMonitoringManager: It seems that we had a crash on previous run (Dirty crash_monitor_state_info). "
            + "Will send logs and an crash report event after game is loaded.");
        while (AppController.instance is not { loadingState: AppController.LoadingStates.loaderKilled })
            await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
        Qeltlogger.LogInfo("CrashMonitoringManager: Saving and sending app log...");
        var result = await UploadLogs();
        NetworkManager.instance!.Tell("OnCrashReportReceived",
            [("lastAvailableStatus", prevState), ("logKey", result.Key), ("logUploadStatus", result.Status)], instant: true);
    }

    static async Task<UploadResult> UploadLogs()
    {
        string pack;
        try
        {
            pack = await LogCompressor.Compress();
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("CrashMonitoringManager: Compress failed. Will ignore. ({0})", error);
            return new(UploadStatus.Disabled, "CompressFailed");
        }
        var result = await LogUploader.UploadAsync(pack, new(_player.id));
        if (result.Status != UploadStatus.Success)
            Qeltlogger.LogWarning("CrashMonitoringManager: Upload failed.");
        return result;
    }
}
