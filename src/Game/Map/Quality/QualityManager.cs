namespace Pellorin.Map;

public enum GameQuality { Low = 1, Medium, High }

/// <summary>Measures the frame rate and adjusts the graphics quality to the speed of the device.</summary>
/// <remarks>The quality survives a reload of the game.</remarks>
public sealed class QualityManager : LoadingStateHandler, IFrameHook
{
    const int minFpsCountForUpdate = 600, maxFpsCountToKeep = 1800;

    /// <summary>The time in seconds between two checks of the frame rate.</summary>
    /// <remarks>The first check takes place as soon as enough frames were measured.</remarks>
    const double updateInterval = 10;

    readonly Queue<float> fps = new(maxFpsCountToKeep);
    double lastUpdate;
    bool hasTriedHighQualityYet;

    static QualityManager() => App.Starting += () => Quality = GameQuality.Medium;

    public static event Action? QualityChanged;

    public static GameQuality Quality { get; private set; } = GameQuality.Medium;

    protected override Task OnLoaderKilled()
    {
        lastUpdate = App.Time;
        UpdateFrameRate();
        return base.OnLoaderKilled();
    }

    public void OnFrame()
    {
        // A paused game or one in the background draws fewer frames on purpose, so these frames say nothing about the device.
        if (_appController.loadingState != AppController.LoadingStates.loaderKilled || App.DeltaTime <= 0 || App.IsPaused || !App.IsFocused)
            return;
        if (fps.Count == maxFpsCountToKeep)
            fps.Dequeue();
        fps.Enqueue(1 / App.DeltaTime);
        if (fps.Count == minFpsCountForUpdate || App.Time - lastUpdate > updateInterval)
            UpdateQuality();
    }

    static void UpdateFrameRate()
    {
        App.TargetFrameRate = Quality == GameQuality.Low ? 30 : 60;
        Qeltlogger.LogInfoFormat("Setting frame rate to {0}", App.TargetFrameRate);
    }

    void UpdateQuality()
    {
        if (fps.Count < minFpsCountForUpdate)
            return;
        lastUpdate = App.Time;
        var median = fps.Order().ElementAt(fps.Count / 2);
        Qeltlogger.LogInfoFormat("QualityManager.UpdateQuality: mean fps = {0}", median);
        var quality = Quality switch
        {
            GameQuality.Low when median > 27 => GameQuality.Medium,
            GameQuality.Medium when median > 55 && !hasTriedHighQualityYet => GameQuality.High,
            GameQuality.Medium when median < 29 => GameQuality.Low,
            GameQuality.High when median < 45 => GameQuality.Medium,
            _ => Quality,
        };
        if (quality == Quality)
            return;
        hasTriedHighQualityYet |= quality == GameQuality.High;
        Quality = quality;
        UpdateFrameRate();
        QualityChanged.Raise(handler => handler());
        Qeltlogger.LogInfo($"Game quality set to {quality}, based on mean fps value = {median} in the last {updateInterval} seconds from {fps.Count} last fps data.");
    }
}
