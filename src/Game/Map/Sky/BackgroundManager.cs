namespace Pellorin.Map;

/// <summary>
/// Knows whether the player sees the dark sky or the light one. The rules choose it at his first game, and he can change it; how
/// long he plays with each is counted.
/// </summary>
public sealed class BackgroundManager : LoadingStateHandler
{
    public delegate void OnChangeBackgroundHandler();

    /// <summary>In seconds.</summary>
    const int periodicCheckInterval = 10;

    /// <summary>The server keeps no 0: it stands for a setting that was never made.</summary>
    const int StoredDark = 2;

    public static event OnChangeBackgroundHandler? OnChangeValueBackground;

    public static BackgroundManager? instance => Single<BackgroundManager>.Instance;

    /// <summary>1 for the light sky, 0 for the dark one, -1 before it is decided.</summary>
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

    /// <summary>The loading page is still in front of the sky.</summary>
    protected override Task OnMapLoaded()
    {
        var stored = _profileKeyValueManager.GetSettingsInt(ProfileKeyValueManager.SETTINGS_BACKGROUND_STATUS);
        if (stored == 0)
            Initialize();
        else
            darkLightState = stored == 1 ? 1 : 0;
        return base.OnMapLoaded();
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
        var key = darkLightState == 0 ? ProfileKeyValueManager.SETTINGS_TOTAL_TIME_DARK_ON : ProfileKeyValueManager.SETTINGS_TOTAL_TIME_DARK_OFF;
        Store(key, _profileKeyValueManager.GetSettingsInt(key) + periodicCheckInterval);
    }

    /// <summary>Nothing of a visited city is the player's.</summary>
    static void Store(string key, int value)
    {
        if (AppController.MAP_VISIT || _profileKeyValueManager.GetSettingsInt(key) == value)
            return;
        _profileKeyValueManager.setVariable(key, new(value.ToString()));
        _profileKeyValueManager.updateKey(key, value.ToString());
    }
}
