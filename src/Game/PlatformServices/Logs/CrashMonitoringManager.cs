using static Pellorin.Players.UserPrefs;

namespace Pellorin.PlatformServices;

/// <summary>
/// Finds out that the last run ended in a crash, and reports it with its log. While the game is in front it keeps a record on the
/// device, which is gone after every orderly end.
/// </summary>
public sealed class CrashMonitoringManager : DravelObject, IAppFocusHook, IAppPauseHook, IAppQuitHook
{
    const float StatusResaveRateSeconds = 3;

    static DateTimeOffset appStartTime;
    static bool isInitialized;

    static CrashMonitoringManager() => App.Starting += () => isInitialized = false;

    protected override Task OnCreated()
    {
        // between two sessions there is nobody to take the record away
        _gameManager.OnStartingGameRestart += GracefulPauseOrExit;
        if (isInitialized)
            StartPeriodicMonitoring();
        else
        {
            (isInitialized, appStartTime) = (true, App.Clock.GetUtcNow());
            CheckForCrashOnPreviousRun().LogFailure(this);
        }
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
        var isDirty = !string.IsNullOrWhiteSpace(prevState) && !await IsKeptByAnother(prevState);
        if (!IsDestroyed)
            StartPeriodicMonitoring();
        if (!isDirty)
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

    /// <summary>Two games may share a folder. The other one is well if it goes on writing, so this one holds back meanwhile.</summary>
    static async Task<bool> IsKeptByAnother(string state)
    {
        var key = $"{prefKey.crash_monitor_state_info}_{_appController.connection}"; // a reload must not break the wait
        await Task.Delay(TimeSpan.FromSeconds(2 * StatusResaveRateSeconds), App.Clock);
        App.Preferences.Refresh();
        return App.Preferences.GetText(key) != state;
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
