using System.Numerics;
using Pellorin.Engine;
using Pellorin.Map;
using Pellorin.Messaging;
using Pellorin.PlatformServices;
using Pellorin.Players;
using Pellorin.Protocol;
using Pellorin.Scripting;
using Pellorin.Social;
using Pellorin.Store;
using Pellorin.Tutorial;
using Pellorin.Ui;

namespace Pellorin.Core;

/// <summary>
/// What most of the game's components derive from. It gives them the session's managers and one countdown each.
/// The properties are for managers that must be there; where one may be missing, ask the manager's own <c>instance</c>.
/// </summary>
public abstract class DravelObject : Component
{
    public delegate void PositionChangedEvent(DravelObject sender, PositionChangedEventArgs args);

    public sealed record PositionChangedEventArgs(Vector3 position);

    Camera? __mainCamera;
    CameraPan? __cameraPan;

    int counterTotalTime;
    int startSecond;
    Action<int, int, int>? countdownCallback;
    bool autoStop;
    bool countdownStarted;
    int offset;

    protected static AppController _appController => AppController.instance!;
    protected static GameManager _gameManager => GameManager.instance!;
    protected static TimeManager _timeManager => TimeManager.instance!;
    protected static NetworkManager _networkManager => NetworkManager.instance!;
    protected static ScriptEngine _scriptEngine => ScriptEngine.instance!;
    protected static UserManager _userManager => UserManager.instance!;
    protected static Player _player => Player.instance!;
    protected static ProfileKeyValueManager _profileKeyValueManager => ProfileKeyValueManager.instance;
    protected static Localization _localization => Localization.instance!;
    protected static PopupManager _popupManager => PopupManager.instance!;
    protected static Navigator _navigator => Navigator.instance!;
    protected static ToolTipManager _tooltipManager => ToolTipManager.instance!;
    protected static ToastManager _toastManager => ToastManager.instance!;
    protected static SceneManager _sceneManager => SceneManager.instance!;
    protected static TileManager2 _tileManager2 => TileManager2.instance!;
    protected static InputManager _inputManager => InputManager.instance!;
    protected static TrainingManager _trainingManager => TrainingManager.instance!;
    protected static TribeChatController _tribeChatController => TribeChatController.instance!;
    protected static CoopManager _coopManager => CoopManager.instance!;
    protected static PurchaseManager _purchaseManager => PurchaseManager.instance!;
    protected static AdsManager _adsManager => AdsManager.Instance!;
    protected static SocialManager _socialManager => SocialManager.instance!;
    protected static SoundManager _soundManager => SoundManager.instance!;

    internal Transform _transform => Transform;

    protected Camera _mainCamera => __mainCamera.Alive() ?? (__mainCamera = Camera.Main)!;

    protected CameraPan _cameraPan => __cameraPan.Alive() ?? (__cameraPan = _mainCamera.SceneObject.GetInParents<CameraPan>())!;

    /// <summary>Seconds, the offset included.</summary>
    public int countdownElapsed => TimeManagerCore.UtcNowTimestamp + offset - startSecond;

    /// <summary>Seconds; negative once the time is over.</summary>
    public int countdownRemaining => counterTotalTime - countdownElapsed;

    /// <summary>
    /// Starts this object's countdown, or starts it anew. The callback gets the remaining, elapsed and total seconds at
    /// once and then every second.
    /// </summary>
    /// <param name="autoStop">Ends with one last call at 0 or below; otherwise it goes on below 0 until it is stopped.</param>
    /// <param name="offset">Seconds that had already passed before the start.</param>
    protected void StartCountdown(int totalTime, Action<int, int, int>? callback, bool autoStop, int offset = 0)
    {
        if (totalTime < 0)
        {
            Qeltlogger.LogWarning("Trying to start count down with a negative time!");
            return;
        }
        counterTotalTime = totalTime;
        countdownCallback = callback;
        this.autoStop = autoStop;
        this.offset = offset;
        countdownStarted = true;
        startSecond = TimeManagerCore.UtcNowTimestamp;
        _timeManager.SecondPulse += TimeManager_SecondPulseHandler;
        ValidateTime();
    }

    protected void StopCountdown()
    {
        if (!countdownStarted)
            return;
        countdownStarted = false;
        if (TimeManager.instance is { } timeManager)
            timeManager.SecondPulse -= TimeManager_SecondPulseHandler;
    }

    void TimeManager_SecondPulseHandler(TimeManager? sender, Events.TimeChangeEventArgs args) => ValidateTime();

    void ValidateTime()
    {
        // stopped before the call, so that the callback can start the next countdown
        if (autoStop && countdownRemaining <= 0)
            StopCountdown();
        countdownCallback?.Invoke(countdownRemaining, countdownElapsed, counterTotalTime);
    }
}
