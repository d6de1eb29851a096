namespace Pellorin.Engine;

/// <summary>A sound: 16-bit samples, interleaved by channel. They can be changed.</summary>
/// <param name="render">Makes the samples when they are first asked for, on any thread.</param>
public sealed class AudioClip(Func<short[]> render, int channels, int sampleRate)
{
    readonly Lazy<short[]> samples = new(render);

    public AudioClip(short[] samples, int channels, int sampleRate) : this(() => samples, channels, sampleRate)
    {
    }

    public string Name { get; init; } = "";
    public short[] Samples => samples.Value;
    public int Channels { get; } = channels;
    public int SampleRate { get; } = sampleRate;

    public TimeSpan Length => TimeSpan.FromSeconds((double)Samples.Length / Channels / SampleRate);

    /// <summary>The highest sample, up or down, from 0 to 1.</summary>
    public float Peak => Samples.Length == 0 ? 0 : Math.Max(Samples.Max(), -Samples.Min()) / (float)short.MaxValue;

    /// <summary>Makes the samples on another thread, which for music takes as long as many frames.</summary>
    public Task Prepare() => samples.IsValueCreated ? Task.CompletedTask : Task.Run(() => samples.Value);

    public void Amplify(float factor)
    {
        foreach (ref var sample in Samples.AsSpan())
            sample = (short)Math.Clamp(MathF.Round(sample * factor), short.MinValue, short.MaxValue);
    }
}
