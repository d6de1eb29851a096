namespace Pellorin.Core;

/// <summary>The base class of most components in the game, which provides access to the session's managers and a countdown.</summary>
/// <remarks>
/// Each object has one countdown. The properties are for managers that must exist. Where a manager may be missing, read the static
/// <c>instance</c> property of its class.
/// </remarks>
public abstract class DravelObject : Component
{
    public delegate void PositionChangedEvent(DravelObject sender, PositionChangedEventArgs args);

    public sealed record PositionChangedEventArgs(Vector3 position);

    WorldCamera? __mainCamera;
    CameraPan? __cameraPan;

    Countdown? countdown;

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

    protected WorldCamera _mainCamera => __mainCamera.Alive() ?? (__mainCamera = WorldCamera.Main)!;

    protected CameraPan _cameraPan => __cameraPan.Alive() ?? (__cameraPan = _mainCamera?.SceneObject.GetInParents<CameraPan>())!;

    /// <summary>The seconds since this object's last countdown started, or 0 before the first one.</summary>
    /// <remarks>Includes the time that had already passed at its start. The value still grows after the countdown has stopped.</remarks>
    public int countdownElapsed => countdown?.Elapsed ?? 0;

    /// <summary>The remaining seconds of this object's last countdown, or 0 before the first one. Negative once the time is over.</summary>
    /// <remarks>The value still falls after the countdown has stopped.</remarks>
    public int countdownRemaining => countdown?.Remaining ?? 0;

    /// <summary>
    /// Starts this object's countdown, which calls a function every second, and stops the previous countdown. The offset is the number of
    /// seconds that have already passed.
    /// </summary>
    /// <remarks>The first call follows immediately.</remarks>
    /// <param name="totalTime">The duration in seconds.</param>
    /// <param name="callback">Receives the remaining, elapsed and total seconds.</param>
    /// <param name="autoStop">Whether the countdown stops by itself when the time is over.</param>
    protected void StartCountdown(int totalTime, Action<int, int, int>? callback, bool autoStop, int offset = 0)
    {
        if (totalTime < 0)
        {
            Qeltlogger.LogWarning("Trying to start count down with a negative time!");
            return;
        }
        StopCountdown();
        countdown = new(totalTime, callback, autoStop, offset);
        countdown.Start(_timeManager);
    }

    /// <summary>
    /// Stops this object's countdown. Must be called when the object is destroyed, because the countdown would otherwise continue.
    /// </summary>
    protected void StopCountdown() => countdown?.Stop();
}
