namespace Pellorin.Engine;

/// <summary>
/// How a note sounds: some pure tones together, and a breath of noise, which swell and fade. <see cref="SoundBook"/> tells how
/// to write one.
/// </summary>
public sealed record Instrument
{
    internal const int SampleRate = 32000;

    /// <summary>Pitch and loudness follow their curves in steps of so many samples, which nobody hears.</summary>
    const int BlockLength = 32;

    // in seconds; what fades is a thousandth then
    float attack = 0.004f;
    float fade = float.PositiveInfinity;
    float release = float.PositiveInfinity;

    /// <summary>Each a multiple of the pitch, with its strength.</summary>
    (float Ratio, float Strength)[] tones = [(1, 1)];

    float noise;

    /// <summary>In hundredths of a half-tone.</summary>
    float vibrato;

    public float Volume { get; private init; } = 1;

    /// <summary>From -1, the left, to 1.</summary>
    public float Pan { get; private init; }

    /// <summary>How much comes back from the walls.</summary>
    public float Echo { get; private init; } = 0.2f;

    /// <summary>Seconds from note to note, where there are no bars.</summary>
    public float Step { get; private init; } = 0.07f;

    /// <summary>The lowest note that a chord's tones are counted from.</summary>
    public float LowestPitch { get; private init; } = 60;

    /// <summary>The same instrument with one thing changed, such as "fade=300".</summary>
    public Instrument With(string change) => change.Split('=') switch
    {
        ["attack", var value] => this with { attack = Milliseconds(value) },
        ["fade", var value] => this with { fade = Milliseconds(value) },
        ["release", var value] => this with { release = Milliseconds(value) },
        ["tones", var value] => this with { tones = [.. value.Split(',').Select(Tone)] },
        ["noise", var value] => this with { noise = Number(value) },
        ["vibrato", var value] => this with { vibrato = Number(value) },
        ["volume", var value] => this with { Volume = Number(value) },
        ["pan", var value] => this with { Pan = Number(value) },
        ["echo", var value] => this with { Echo = Number(value) },
        ["step", var value] => this with { Step = Milliseconds(value) },
        ["from", var value] => this with { LowestPitch = Pitch.Parse(value) },
        _ => throw new FormatException($"an instrument has no \"{change}\""),
    };

    /// <param name="pitch">Where the note begins, in half-tones; 60 is the C in the middle.</param>
    /// <param name="endPitch">Where it glides to.</param>
    /// <param name="seconds">How long it is held; it fades out after that.</param>
    public float[] Play(float pitch, float endPitch, float seconds)
    {
        var samples = new float[(int)(LengthOf(seconds) * SampleRate) / BlockLength * BlockLength + BlockLength];
        var pitches = new float[samples.Length / BlockLength];
        for (var i = 0; i < pitches.Length; i++)
        {
            var time = (float)i * BlockLength / SampleRate;
            var way = Math.Min(1, time / seconds);
            var trembling = vibrato / 100 * MathF.Sin(time * 5.2f * MathF.Tau) * Math.Min(1, time * 4);
            pitches[i] = Pitch.Frequency(pitch + (endPitch - pitch) * way * way * (3 - 2 * way) + trembling);
        }
        foreach (var (ratio, strength) in tones)
            AddTone(samples, pitches, ratio, strength);
        if (noise > 0)
            AddNoise(samples, pitches);
        Shape(samples, seconds);
        return samples;
    }

    internal bool Ends => float.IsFinite(fade) || float.IsFinite(release);

    /// <summary>Until it has faded to a thousandth, by itself or since its release.</summary>
    float LengthOf(float seconds) =>
        fade <= seconds || float.IsInfinity(release) ? fade : (1 + seconds / release) / (1 / fade + 1 / release);

    void AddTone(float[] samples, float[] pitches, float ratio, float strength)
    {
        // high tones fade sooner, as they do in wood and metal
        var keep = MathF.Pow(0.001f, MathF.Pow(Math.Max(1, ratio), 0.6f) / fade / SampleRate);
        var (x, y) = (strength, 0f);
        for (var block = 0; block < pitches.Length; block++)
        {
            var frequency = pitches[block] * ratio;
            if (frequency > SampleRate * 0.45f)
                return;
            var (sin, cos) = MathF.SinCos(frequency / SampleRate * MathF.Tau);
            (sin, cos) = (sin * keep, cos * keep);
            foreach (ref var sample in samples.AsSpan(block * BlockLength, BlockLength))
            {
                sample += y;
                (x, y) = (x * cos - y * sin, x * sin + y * cos);
            }
        }
    }

    /// <summary>Noise that sounds about as high as the note.</summary>
    void AddNoise(float[] samples, float[] pitches)
    {
        var random = new Random(1);
        var keep = MathF.Pow(0.001f, 1 / fade / SampleRate);
        var (low, band, strength) = (0f, 0f, noise);
        for (var i = 0; i < samples.Length; i++)
        {
            var width = 2 * MathF.Sin(MathF.PI * Math.Min(0.16f, pitches[i / BlockLength] / SampleRate));
            low += width * band;
            band += width * (random.NextSingle() * 2 - 1 - low - 0.7f * band);
            samples[i] += band * strength;
            strength *= keep;
        }
    }

    void Shape(float[] samples, float seconds)
    {
        var rising = Math.Min(samples.Length, (int)(attack * SampleRate));
        for (var i = 0; i < rising; i++)
            samples[i] *= 0.5f - 0.5f * MathF.Cos(MathF.PI * i / rising);
        var (keep, loudness) = (MathF.Pow(0.001f, 1 / release / SampleRate), 1f);
        for (var i = (int)(seconds * SampleRate); i < samples.Length; i++)
            samples[i] *= loudness *= keep;
        // nothing ends in the middle of a wave
        var ending = Math.Min(samples.Length, SampleRate / 100);
        for (var i = 0; i < ending; i++)
            samples[^(i + 1)] *= (float)i / ending;
    }

    static (float, float) Tone(string text) => text.Split(':') switch
    {
        [var ratio] => (Number(ratio), 1),
        [var ratio, var strength] => (Number(ratio), Number(strength)),
        _ => throw new FormatException($"\"{text}\" is no tone"),
    };

    static float Milliseconds(string text) => Math.Max(0.001f, Number(text) / 1000);

    static float Number(string text) => float.TryParse(text, out var value) ? value : throw new FormatException($"\"{text}\" is no number");
}
