using static Pellorin.Players.ProfileKeyValueManager;

namespace Pellorin.PlatformServices;

// The server keeps the two switches, and how long the player plays with and without music and effects.
public sealed partial class SoundManager
{
    /// <summary>In seconds. At this value no times are taken.</summary>
    const int NoChecks = 1000;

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

    /// <summary>The server's word for "off" is 2, since 0 means that nothing was ever set.</summary>
    static int Status(int isEnabled) => isEnabled == 0 ? 2 : isEnabled;

    static void Send(string key, int value) => _profileKeyValueManager.updateKey(key, value.ToString());
}
