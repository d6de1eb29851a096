namespace Pellorin.Engine;

/// <summary>A sound, stored as 16-bit samples that alternate between the channels.</summary>
/// <remarks>The samples can be changed.</remarks>
public sealed class AudioClip(short[] samples, int channels, int sampleRate)
{
    public string Name { get; init; } = "";
    public short[] Samples { get; } = samples;
    public int Channels { get; } = channels;
    public int SampleRate { get; } = sampleRate;

    /// <summary>A function that starts endless music that is generated while it plays, or null for a clip with stored samples.</summary>
    /// <remarks>Each call of its result returns the next samples.</remarks>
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
