namespace Pellorin.Engine;

/// <summary>Plays sounds: one of its own, such as the music, and any number of short ones over it. They end with it.</summary>
public sealed class AudioSource : Component, ILateFrameHook
{
    readonly List<IPlayingSound> playing = [];
    readonly HashSet<AudioClip> begunInThisFrame = [];
    IPlayingSound? own;
    float loudness = 1;

    /// <summary>The channel whose loudness it follows, also while it plays.</summary>
    public MixerChannel? Channel { get; init; }

    /// <summary>The source's own sound, which <see cref="Play"/> starts.</summary>
    public AudioClip? Clip { get; set; }

    /// <summary>Whether its own sound begins again and again.</summary>
    public bool Loops { get; set; }

    /// <summary>From 0 to 1, for all that it plays.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Whether its own sound is heard.</summary>
    public bool IsPlaying => own is { IsPlaying: true };

    /// <summary>Starts its own sound from the beginning.</summary>
    public void Play()
    {
        own?.Stop();
        own = Clip == null ? null : Start(Clip, Loops);
    }

    /// <summary>
    /// Plays a sound once, on top of all others. The same clip starts at most once per frame: several copies would add up and clip.
    /// </summary>
    public void PlayOnce(AudioClip clip)
    {
        if (begunInThisFrame.Add(clip))
            Start(clip, loops: false);
    }

    public void Stop()
    {
        foreach (var sound in playing)
            sound.Stop();
        playing.Clear();
        own = null;
    }

    public void OnLateFrame()
    {
        begunInThisFrame.Clear();
        if (playing.Count == 0)
            return;
        playing.RemoveAll(static sound => !sound.IsPlaying);
        if (loudness == Loudness)
            return;
        loudness = Loudness;
        foreach (var sound in playing)
            sound.Volume = loudness;
    }

    protected internal override void OnDeactivated() => Stop();

    /// <summary>Mutes the game while it is minimised.</summary>
    float Loudness => App.IsPaused ? 0 : Volume * (Channel?.Gain ?? 1);

    IPlayingSound Start(AudioClip clip, bool loops)
    {
        var sound = clip.Play(Loudness, loops);
        playing.Add(sound);
        return sound;
    }
}
