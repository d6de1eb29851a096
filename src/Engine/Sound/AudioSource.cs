namespace Pellorin.Engine;

/// <summary>
/// Plays a main sound, such as the music, and any number of short sounds at the same time. All of them stop when the component is
/// deactivated.
/// </summary>
public sealed class AudioSource : Component, ILateFrameHook
{
    readonly List<IPlayingSound> playing = [];
    readonly HashSet<AudioClip> begunInThisFrame = [];
    IPlayingSound? own;
    float loudness = 1;

    /// <summary>The mixer channel that controls the volume of this source. Changes also affect sounds that are already playing.</summary>
    public MixerChannel? Channel { get; init; }

    /// <summary>The main sound, which <see cref="Play"/> starts.</summary>
    public AudioClip? Clip { get; set; }

    /// <summary>Whether the main sound repeats endlessly.</summary>
    public bool Loops { get; set; }

    /// <summary>The volume of all sounds of this source, from 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Whether the main sound is currently playing.</summary>
    public bool IsPlaying => own is { IsPlaying: true };

    /// <summary>Starts the main sound from its beginning.</summary>
    public void Play()
    {
        own?.Stop();
        own = Clip == null ? null : Start(Clip, Loops);
    }

    /// <summary>
    /// Plays a short sound once, in addition to all others. The same clip starts at most once per frame, because several copies at the same
    /// time would be distorted.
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

    /// <summary>
    /// The current volume of all sounds of this source. It is 0 while the game is paused because its window is minimised.
    /// </summary>
    float Loudness => App.IsPaused ? 0 : Volume * (Channel?.Gain ?? 1);

    IPlayingSound Start(AudioClip clip, bool loops)
    {
        var sound = clip.Play(Loudness, loops);
        playing.Add(sound);
        return sound;
    }
}
