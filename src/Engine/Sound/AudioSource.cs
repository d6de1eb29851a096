namespace Pellorin.Engine;

/// <summary>Plays a main sound, such as the music, and any number of short sounds at the same time.</summary>
/// <remarks>All of them stop when the component is deactivated.</remarks>
public sealed class AudioSource : Component, ILateFrameHook
{
    readonly List<IPlayingSound> playing = [];
    readonly HashSet<AudioClip> begunInThisFrame = [];
    IPlayingSound? own;
    float loudness = 1;

    /// <summary>The channel that controls the volume of this source together with that of other sources, such as all music.</summary>
    /// <remarks>Changes also affect sounds that are already playing.</remarks>
    public MixerChannel? Channel { get; init; }

    /// <summary>The main sound of this source, such as the music, which <see cref="Play"/> starts.</summary>
    public AudioClip? Clip { get; set; }

    /// <summary>Whether <see cref="Clip"/> repeats endlessly.</summary>
    public bool Loops { get; set; }

    /// <summary>The volume of all sounds of this source, from 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Plays <see cref="Clip"/> from its beginning.</summary>
    public void Play()
    {
        own?.Stop();
        own = Clip == null ? null : Start(Clip, Loops);
    }

    /// <summary>Plays a short sound once, at the same time as all other sounds of this source.</summary>
    /// <remarks>The same clip starts at most once per frame, because several copies at the same time would be distorted.</remarks>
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

    /// <summary>The volume with which all sounds of this source currently play, or 0 while the game is paused.</summary>
    /// <remarks>The game is paused while its window is minimized.</remarks>
    float Loudness => App.IsPaused ? 0 : Volume * (Channel?.Gain ?? 1);

    IPlayingSound Start(AudioClip clip, bool loops)
    {
        var sound = clip.Play(Loudness, loops);
        playing.Add(sound);
        return sound;
    }
}
