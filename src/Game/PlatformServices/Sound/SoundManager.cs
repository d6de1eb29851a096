using static Pellorin.Players.UserPrefs;

namespace Pellorin.PlatformServices;

/// <summary>The session's music and sound effects, with the player's two switches for them.</summary>
public sealed partial class SoundManager : LoadingStateHandler
{
    readonly (MixerChannel ThemeVolume, MixerChannel AmbientVolume) mixer = (new(), new());
    readonly AudioSource commonSourceSFX;
    readonly AudioSource backgroundMusic;
    int _backgroundMusicEnabled = -1;
    int _sfxSoundsEnabled = -1;
    int backgroundMusicTestGroup = -100;

    // in decibels
    readonly int themeVolume = 0;
    readonly int ambientVolume = 5;
    readonly int offVolume = -80;

    public SoundManager()
    {
        commonSourceSFX = new() { Channel = mixer.AmbientVolume };
        backgroundMusic = new() { Channel = mixer.ThemeVolume, Loops = true };
        // the pieces take turns, and a session may begin with either
        if (Random.Shared.Next(2) == 0)
            backgroundMusic.Clip = new([], channels: 1, sampleRate: 44100) { Name = "backgroundMusic1" };
    }

    public static SoundManager? instance => Single<SoundManager>.Instance;

    /// <summary>1 is on, everything else off. Setting it tells the server.</summary>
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
            TurnChannels();
            UserPrefs.SetInt(prefKey.bckg_music_enabled, value);
        }
    }

    /// <inheritdoc cref="backgroundMusicEnabled"/>
    public int sfxSoundsEnabled
    {
        get => _sfxSoundsEnabled != -1 ? _sfxSoundsEnabled : _sfxSoundsEnabled = UserPrefs.GetInt(prefKey.sfx_sounds_enabled, 1);
        set
        {
            if (value == sfxSoundsEnabled)
                return;
            _sfxSoundsEnabled = value;
            SendSFXStatus();
            TurnChannels();
            UserPrefs.SetInt(prefKey.sfx_sounds_enabled, value);
        }
    }

    /// <summary>Plays a sound effect. An empty name is silence.</summary>
    /// <param name="volume">Also for the effects that are still heard.</param>
    /// <param name="stopOtherSounds">Cuts the last effect that was played so.</param>
    /// <param name="normalize">Loud clips are turned down, as their folder or name asks for.</param>
    public void Play(string? name, ResourceManager.AudioType type, float volume, bool stopOtherSounds, bool normalize)
    {
        if (string.IsNullOrEmpty(name) || ResourceManager.GetAudio(name, type) is not { } clip)
            return;
        if (normalize)
            NormalizeAudioClip(name, clip, type);
        Play(clip, volume, stopOtherSounds);
    }

    /// <inheritdoc cref="Play(string, ResourceManager.AudioType, float, bool, bool)"/>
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
        TurnChannels();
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

    /// <summary>Starts the next piece of music.</summary>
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

    void TurnChannels()
    {
        mixer.ThemeVolume.Decibels = backgroundMusicEnabled == 1 ? themeVolume : offVolume;
        mixer.AmbientVolume.Decibels = sfxSoundsEnabled == 1 ? ambientVolume : offVolume;
    }
}
