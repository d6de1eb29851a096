namespace Pellorin.Engine;

/// <summary>A sound that consists of 16-bit samples, interleaved by channel. The samples can be changed.</summary>
public sealed class AudioClip(short[] samples, int channels, int sampleRate)
{
    public string Name { get; init; } = "";
    public short[] Samples { get; } = samples;
    public int Channels { get; } = channels;
    public int SampleRate { get; } = sampleRate;

    /// <summary>
    /// A function that starts endless music, which is generated while it plays. Each call of its result returns the next samples. Null for
    /// a clip with <see cref="Samples"/>.
    /// </summary>
    public Func<Func<short[]>>? Perform { get; init; }

    public TimeSpan Length => TimeSpan.FromSeconds((double)Samples.Length / Channels / SampleRate);

    /// <summary>The largest amplitude in the clip, from 0 to 1.</summary>
    public float Peak => Samples.Length == 0 ? 0 : Math.Max(Samples.Max(), -Samples.Min()) / (float)short.MaxValue;

    public void Amplify(float factor)
    {
        foreach (ref var sample in Samples.AsSpan())
            sample = (short)Math.Clamp(MathF.Round(sample * factor), short.MinValue, short.MaxValue);
    }

    public IPlayingSound Play(float volume, bool loop) => Perform == null
        ? App.Platform.Sound.Play(Samples, Channels, SampleRate, volume, loop)
        : App.Platform.Sound.Play(Perform(), Channels, SampleRate, volume);
}
