namespace Pellorin.Engine;

/// <summary>The loudspeaker.</summary>
public interface ISoundOutput
{
    /// <summary>Starts 16-bit samples, interleaved by channel. At the volume 1 they are as loud as they say, above it louder.</summary>
    IPlayingSound Play(ReadOnlySpan<short> samples, int channels, int sampleRate, float volume, bool loop);

    /// <summary>Starts endless samples. Each call of <paramref name="next"/>, on any thread, makes some more.</summary>
    IPlayingSound Play(Func<short[]> next, int channels, int sampleRate, float volume);
}

public interface IPlayingSound
{
    bool IsPlaying { get; }
    float Volume { get; set; }

    void Stop();
}

/// <summary>A machine without a loudspeaker.</summary>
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
