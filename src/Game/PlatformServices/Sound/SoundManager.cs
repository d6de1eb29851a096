using static Pellorin.Players.UserPrefs;

namespace Pellorin.PlatformServices;

/// <summary>Plays the music and the sound effects. The player can turn each of them on and off.</summary>
public sealed partial class SoundManager : LoadingStateHandler
{
    readonly (MixerChannel ThemeVolume, MixerChannel AmbientVolume) mixer = (new(), new());
    readonly AudioSource commonSourceSFX;
    readonly AudioSource backgroundMusic;
    int _backgroundMusicEnabled = -1;
    int _sfxSoundsEnabled = -1;
    int backgroundMusicTestGroup = -100;

    // These volumes are in decibels.
    readonly int themeVolume = 0;
    readonly int ambientVolume = 5;
    readonly int offVolume = -80;

    public SoundManager()
    {
        commonSourceSFX = new() { Channel = mixer.AmbientVolume };
        backgroundMusic = new() { Channel = mixer.ThemeVolume, Loops = true };
    }

    public static SoundManager? instance => Single<SoundManager>.Instance;

    /// <summary>Whether music is on (1) or off (any other value).</summary>
    /// <remarks>A change is saved on this device and sent to the server.</remarks>
    public int backgroundMusicEnabled
    {
        get => _backgroundMusicEnabled != -1 ? _backgroundMusicEnabled
            : _backgroundMusicEnabled = UserPrefs.GetInt(prefKey.bckg_music_enabled, 1);
        set
        {
            if (value == backgroundMusicEnabled)
                return;
            _backgroundMusicEnabled = value;
            SendMusicStatus();
            UpdateVolumes();
            UserPrefs.SetInt(prefKey.bckg_music_enabled, value);
        }
    }

    /// <summary>Whether sound effects are on (1) or off (any other value).</summary>
    /// <remarks>A change is saved on this device and sent to the server.</remarks>
    public int sfxSoundsEnabled
    {
        get => _sfxSoundsEnabled != -1 ? _sfxSoundsEnabled : _sfxSoundsEnabled = UserPrefs.GetInt(prefKey.sfx_sounds_enabled, 1);
        set
        {
            if (value == sfxSoundsEnabled)
                return;
            _sfxSoundsEnabled = value;
            SendSFXStatus();
            UpdateVolumes();
            UserPrefs.SetInt(prefKey.sfx_sounds_enabled, value);
        }
    }

    /// <summary>Plays the sound effect with the given name, or does nothing if the name is empty or unknown.</summary>
    /// <param name="type">The folder that contains the sound.</param>
    /// <param name="volume">The volume, which also applies to effects that are still playing.</param>
    /// <param name="stopOtherSounds">Whether to stop the last sound effect that was played with this option.</param>
    /// <param name="normalize">Whether to change the loudness of the sound to the value that is set for its name or type.</param>
    public void Play(string? name, ResourceManager.AudioType type, float volume, bool stopOtherSounds, bool normalize)
    {
        if (string.IsNullOrEmpty(name) || ResourceManager.GetAudio(name, type) is not { } clip)
            return;
        if (normalize)
            NormalizeAudioClip(name, clip, type);
        Play(clip, volume, stopOtherSounds);
    }

    /// <summary>Plays a sound effect, or does nothing if the clip is null.</summary>
    /// <param name="volume">The volume, which also applies to effects that are still playing.</param>
    /// <param name="stopOtherSounds">Whether to stop the last sound effect that was played with this option.</param>
    public void Play(AudioClip? audioClip, float volume, bool stopOtherSounds)
    {
        if (audioClip == null)
            return;
        commonSourceSFX.Volume = volume;
        if (stopOtherSounds)
        {
            commonSourceSFX.Clip = audioClip;
            commonSourceSFX.Play();
        }
        else
            commonSourceSFX.PlayOnce(audioClip);
    }

    protected override Task OnCreated()
    {
        SceneObject.Add(commonSourceSFX);
        SceneObject.Add(backgroundMusic);
        UpdateVolumes();
        return base.OnCreated();
    }

    protected override void OnStarted() => _gameManager.OnGameRestarted += OnGameRestartedHandler;

    protected override async Task OnLoaderKilled()
    {
        try
        {
            backgroundMusicTestGroup = _scriptEngine.EvaluateFormula("background_music_test").AsInt;
            periodicCheckInterval = _scriptEngine.EvaluateFormula("sound_periodic_check_interval").AsInt;
        }
        catch (Exception exception)
        {
            Qeltlogger.LogError($"try backgroundMusicTestGroup catch with this error: {exception}");
        }
        initMaxSoundGains();
        ResourceManager.PrepareAudios().LogFailure(this);
        while (FullScreenStoryContainer.IsInNoMusicPhase)
            await Task.Delay(TimeSpan.FromMilliseconds(100), App.Clock);
        if (!IsDestroyed)
            SwitchAndPlayBackgroundMusic();
    }

    /// <summary>Starts the next piece of background music.</summary>
    /// <remarks>
    /// Repeated calls alternate between two pieces, unless the game rules select a third one. The game calls this method only once in each
    /// session, so players never hear the second piece.
    /// </remarks>
    public void SwitchAndPlayBackgroundMusic()
    {
        var name = backgroundMusicTestGroup == 1 ? "backgroundMusic3"
            : backgroundMusic.Clip?.Name is null or "" or "backgroundMusic2" ? "backgroundMusic1"
            : "backgroundMusic2";
        if (ResourceManager.GetAudio(name, ResourceManager.AudioType.others) is not { } clip)
        {
            Qeltlogger.LogWarning("Proper music hasn't found.");
            return;
        }
        backgroundMusic.Clip = clip;
        backgroundMusic.Play();
        SoundStatePeriodicallyCheck().LogFailure(this);
    }

    void UpdateVolumes()
    {
        mixer.ThemeVolume.Decibels = backgroundMusicEnabled == 1 ? themeVolume : offVolume;
        mixer.AmbientVolume.Decibels = sfxSoundsEnabled == 1 ? ambientVolume : offVolume;
    }
}
