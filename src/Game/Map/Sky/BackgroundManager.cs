namespace Pellorin.Map;

/// <summary>Manages whether the sky behind the city is dark or light.</summary>
/// <remarks>
/// The game rules choose the sky for a new player, who can change it in the settings. Also measures how long the player uses each sky.
/// </remarks>
public sealed class BackgroundManager : LoadingStateHandler
{
    public delegate void OnChangeBackgroundHandler();

    /// <summary>The interval in seconds at which the game saves how long the player has used the dark or the light sky.</summary>
    const int periodicCheckInterval = 10;

    /// <summary>The value that is saved when the player chooses the dark sky.</summary>
    /// <remarks>It cannot be 0, which stands for a setting that was never made.</remarks>
    const int StoredDark = 2;

    public static event OnChangeBackgroundHandler? OnChangeValueBackground;

    public static BackgroundManager? instance => Single<BackgroundManager>.Instance;

    /// <summary>The sky behind the city: 1 for light, 0 for dark, -1 if it is not known yet.</summary>
    public int darkLightState
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            OnChangeValueBackground.Raise(handler => handler());
            Store(ProfileKeyValueManager.SETTINGS_BACKGROUND_STATUS, value == 0 ? StoredDark : value);
        }
    } = -1;

    /// <summary>Loads the player's choice between the dark and the light sky.</summary>
    /// <remarks>
    /// This happens before the city is built. Otherwise, the image of the sky would not be ready when the loading page closes.
    /// </remarks>
    protected override Task OnSceneLoaded()
    {
        var stored = _profileKeyValueManager.GetSettingsInt(ProfileKeyValueManager.SETTINGS_BACKGROUND_STATUS);
        if (stored == 0)
            Initialize();
        else
            darkLightState = stored == 1 ? 1 : 0;
        return base.OnSceneLoaded();
    }

    protected override Task OnLoaderKilled()
    {
        if (!AppController.MAP_VISIT)
            Repeat(CountTime, periodicCheckInterval, periodicCheckInterval);
        return base.OnLoaderKilled();
    }

    void Initialize()
    {
        try
        {
            darkLightState = Math.Max(0, _scriptEngine.EvaluateFormula("second_background_animation_test").AsInt);
        }
        catch (Exception error)
        {
            Qeltlogger.LogError("An exception occured while get backgound animation state. exception message is " + error.Message);
            darkLightState = 0;
        }
        Store(ProfileKeyValueManager.SETTINGS_TOTAL_TIME_DARK_ON, 1);
        Store(ProfileKeyValueManager.SETTINGS_TOTAL_TIME_DARK_OFF, 1);
    }

    void CountTime()
    {
        var key = darkLightState == 0
            ? ProfileKeyValueManager.SETTINGS_TOTAL_TIME_DARK_ON : ProfileKeyValueManager.SETTINGS_TOTAL_TIME_DARK_OFF;
        Store(key, _profileKeyValueManager.GetSettingsInt(key) + periodicCheckInterval);
    }

    /// <summary>Saves a value in the player's settings on the server if the value has changed.</summary>
    /// <remarks>Does nothing while the player visits another city, because the loaded settings belong to the owner of that city.</remarks>
    static void Store(string key, int value)
    {
        if (AppController.MAP_VISIT || _profileKeyValueManager.GetSettingsInt(key) == value)
            return;
        _profileKeyValueManager.setVariable(key, new(value.ToString()));
        _profileKeyValueManager.updateKey(key, value.ToString());
    }
}
