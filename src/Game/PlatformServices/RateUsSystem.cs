namespace Pellorin.PlatformServices;

/// <summary>Asks the player to rate the game, and opens the game's page in the app store.</summary>
/// <remarks>The player is asked only a few times.</remarks>
public sealed class RateUsSystem : DravelObject
{
    public delegate void RateHandler(RateUsSystem sender, RateUsArgs args);

    public sealed record RateUsArgs(bool rated);

    public static RateUsSystem? instance => Single<RateUsSystem>.Instance;

    public event RateHandler? Complete;

    /// <summary>The number of times that the player has been asked on this device to rate the game.</summary>
    /// <remarks>Set to the maximum when the player agrees, so that the game does not ask again.</remarks>
    public int ratingRequestCount
    {
        get => UserPrefs.GetInt(UserPrefs.prefKey.rate_req_num, 0);
        set => UserPrefs.SetInt(UserPrefs.prefKey.rate_req_num, value);
    }

    /// <summary>Whether the player has not rated the game yet and may still be asked to do so.</summary>
    public bool ratesLeft =>
        ratingRequestCount < _trainingManager.trainingData.maxRequestCountRate && _profileKeyValueManager.rateUsDone != 1;

    /// <summary>Asks the player to rate the game, unless the player's level is too low or the player has been asked often enough.</summary>
    public void Request()
    {
        if (_appController.skipTraining || _player.level <= _trainingManager.trainingData.minLevelRequestRate || !ratesLeft
            || _appController.appConfig.GetRateURL() == "")
            return;
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.rateUsConfirm, new Dictionary<string, object>
        {
            ["title"] = "popup_notify_rateus_title",
            ["message"] = "popup_notify_rateus_message",
        });
        popup.OnAccept += (_, _) =>
        {
            ratingRequestCount = _trainingManager.trainingData.maxRequestCountRate;
            Rate();
        };
        ratingRequestCount++;
    }

    /// <summary>Opens the game's page in the app store, where the player can rate the game.</summary>
    /// <remarks>Does not ask the player first.</remarks>
    public void Rate()
    {
        var url = _appController.appConfig.GetRateURL();
        if (_appController.market is AppConfig.Market.Cafebazaar or AppConfig.Market.TelegramCafebazaar)
            NativeFunctions.instance.RunIntent("android.intent.action.EDIT", url);
        else
        {
            Log.Info("Opening rate url " + url);
            App.Platform.Device.OpenLink(url);
        }
        Complete.Raise(handler => handler(this, new(true)));
        _profileKeyValueManager.updateKey(ProfileKeyValueManager.SETTINGS_PUSH_RATE_US, "1");
    }
}
