namespace Pellorin.Core;

/// <summary>
/// What most of the game's components derive from. It gives them the session's managers and one countdown each.
/// The properties are for managers that must be there; where one may be missing, ask the manager's own <c>instance</c>.
/// </summary>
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

    /// <summary>Seconds since this object's countdown started, its offset included.</summary>
    public int countdownElapsed => countdown?.Elapsed ?? 0;

    /// <summary>Seconds; negative once the time is over.</summary>
    public int countdownRemaining => countdown?.Remaining ?? 0;

    /// <summary>Starts this object's one countdown in place of the last; see <see cref="Countdown"/>.</summary>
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

    /// <summary>Owners stop it themselves when they go.</summary>
    protected void StopCountdown() => countdown?.Stop();
}
