namespace Pellorin.Engine;

/// <summary>A sound: 16-bit samples, interleaved by channel. They can be changed.</summary>
public sealed class AudioClip(short[] samples, int channels, int sampleRate)
{
    public string Name { get; init; } = "";
    public short[] Samples { get; } = samples;
    public int Channels { get; } = channels;
    public int SampleRate { get; } = sampleRate;

    /// <summary>
    /// Begins music that is made while it plays, and never ends: each call of the result gives the next samples. Such a clip has
    /// no others.
    /// </summary>
    public Func<Func<short[]>>? Perform { get; init; }

    public TimeSpan Length => TimeSpan.FromSeconds((double)Samples.Length / Channels / SampleRate);

    /// <summary>The highest sample, up or down, from 0 to 1.</summary>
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
