using static Pellorin.Players.ProfileKeyValueManager;

namespace Pellorin.PlatformServices;

// Reports to the server whether music and sound effects are on, and how long the player has played with and without them.
public sealed partial class SoundManager
{
    /// <summary>
    /// The value that the server's rules return instead of an interval in seconds, to turn off the reports of the play time.
    /// </summary>
    const int NoChecks = 1000;

    /// <summary>The time in seconds after which the play time with and without sound is sent to the server again.</summary>
    int periodicCheckInterval = NoChecks;
    bool hasSoundCheckingBegun;
    bool isGameRestarted;

    void OnGameRestartedHandler()
    {
        _gameManager.OnGameRestarted -= OnGameRestartedHandler;
        isGameRestarted = true;
    }

    async Task SoundStatePeriodicallyCheck()
    {
        if (periodicCheckInterval == NoChecks || hasSoundCheckingBegun)
            return;
        hasSoundCheckingBegun = true;
        SendMusicStatus();
        SendSFXStatus();
        while (true)
        {
            await Task.Delay(TimeSpan.FromSeconds(Math.Max(1, periodicCheckInterval)), App.Clock);
            if (isGameRestarted || IsDestroyed)
                return;
            try
            {
                if (!_userManager.isMapVisitMode)
                    AddPlayingTime();
            }
            catch (Exception exception)
            {
                Qeltlogger.LogWarning($"Sound state check throw exception {exception.Message}");
            }
        }
    }

    void AddPlayingTime()
    {
        var profile = _profileKeyValueManager;
        if (backgroundMusicEnabled == 1)
            Send(SETTINGS_SOUND_TOTAL_TIME_MUSIC_ON, profile.TotalPlayingTime_Music_On += periodicCheckInterval);
        else
            Send(SETTINGS_SOUND_TOTAL_TIME_MUSIC_OFF, profile.TotalPlayingTime_Music_Off += periodicCheckInterval);
        if (sfxSoundsEnabled == 1)
            Send(SETTINGS_SOUND_TOTAL_TIME_SFX_ON, profile.TotalPlayingTime_SFX_On += periodicCheckInterval);
        else
            Send(SETTINGS_SOUND_TOTAL_TIME_SFX_OFF, profile.TotalPlayingTime_SFX_Off += periodicCheckInterval);
    }

    void SendMusicStatus() =>
        Send(SETTINGS_SOUND_MUSIC_STATUS, _profileKeyValueManager.SoundMusicStatus = Status(backgroundMusicEnabled));

    void SendSFXStatus() => Send(SETTINGS_SOUND_SFX_STATUS, _profileKeyValueManager.SoundSFXStatus = Status(sfxSoundsEnabled));

    /// <summary>
    /// Returns the number that the server stores for a switch: 1 for on and 2 for off. 0 means that the player has never used the switch.
    /// </summary>
    static int Status(int isEnabled) => isEnabled == 0 ? 2 : isEnabled;

    static void Send(string key, int value) => _profileKeyValueManager.updateKey(key, value.ToString());
}
