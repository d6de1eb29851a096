namespace Pellorin.Engine;

/// <summary>Plays sounds on the computer's loudspeaker.</summary>
public interface ISoundOutput
{
    /// <summary>Plays a sound from 16-bit samples, once or in a loop.</summary>
    /// <remarks>
    /// With several channels, their samples alternate. A volume of 1 plays the samples unchanged, and a higher one makes them louder.
    /// </remarks>
    IPlayingSound Play(ReadOnlySpan<short> samples, int channels, int sampleRate, float volume, bool loop);

    /// <summary>
    /// Plays an endless sound, such as generated music. Calls <paramref name="next"/> on any thread whenever more samples are needed.
    /// </summary>
    IPlayingSound Play(Func<short[]> next, int channels, int sampleRate, float volume);
}

public interface IPlayingSound
{
    bool IsPlaying { get; }
    float Volume { get; set; }

    void Stop();
}

/// <summary>The sound output of a computer without a loudspeaker. It plays nothing.</summary>
public sealed class NoSound : ISoundOutput
{
    public IPlayingSound Play(ReadOnlySpan<short> samples, int channels, int sampleRate, float volume, bool loop) =>
        new Silence { Volume = volume };

    public IPlayingSound Play(Func<short[]> next, int channels, int sampleRate, float volume) => new Silence { Volume = volume };

    sealed class Silence : IPlayingSound
    {
        public bool IsPlaying => false;
        public float Volume { get; set; }

        public void Stop() { }
    }
}
