using static Pellorin.Players.ProfileKeyValueManager;

namespace Pellorin.PlatformServices;

// Reports to the server whether music and sound effects are on, and how long the player has played with and without them.
public sealed partial class SoundManager
{
    /// <summary>A special interval with which the game rules turn off the reports of how long the player has played with sound.</summary>
    const int NoChecks = 1000;

    /// <summary>
    /// The interval in seconds at which the game reports to the server how long the player has played with and without sound.
    /// </summary>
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

    /// <summary>Returns the number that the server stores for a sound setting: 1 for on and 2 for off.</summary>
    /// <remarks>0 means that the game has not reported the setting yet.</remarks>
    static int Status(int isEnabled) => isEnabled == 0 ? 2 : isEnabled;

    static void Send(string key, int value) => _profileKeyValueManager.updateKey(key, value.ToString());
}
