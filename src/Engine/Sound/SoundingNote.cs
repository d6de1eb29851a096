namespace Pellorin.Engine;

/// <summary>Generates the samples of a note that is currently playing.</summary>
sealed class SoundingNote(Instrument instrument, Note note, float strength)
{
    public const int SampleRate = 32000;

    /// <summary>The number of samples that are generated together. They last for a millisecond.</summary>
    /// <remarks>Pitch and volume are calculated once for each block.</remarks>
    public const int BlockLength = 32;

    public const float BlockSeconds = (float)BlockLength / SampleRate;

    readonly Tone[] tones =
        [.. from tone in instrument.Tones where tone.Strength > 0 select new Tone(tone.Ratio, tone.Strength, instrument.Fade)];

    readonly Random random = new(1);
    readonly float length = LengthOf(instrument, note.Length);
    float time;
    float loudness;
    float low;
    float band;
    float soft;

    public Instrument Instrument => instrument;

    public float Volume => instrument.Volume * strength;

    public bool IsOver => time >= length;

    /// <summary>
    /// Returns the time in seconds after which a note has faded to a thousandth of its volume, if the note is released after
    /// <paramref name="held"/> seconds.
    /// </summary>
    /// <remarks>A note fades by itself, and faster after its release.</remarks>
    public static float LengthOf(Instrument instrument, float held) =>
        instrument.Fade <= held || float.IsInfinity(instrument.Release) ? instrument.Fade
            : (1 + held / instrument.Release) / (1 / instrument.Fade + 1 / instrument.Release);

    /// <summary>Generates the next samples of this note.</summary>
    public void Play(Span<float> samples)
    {
        samples.Clear();
        var frequency = Pitch.Frequency(PitchNow());
        foreach (ref var tone in tones.AsSpan())
            tone.Add(samples, frequency);
        if (instrument.Noise > 0)
            AddNoise(samples, frequency);

        time += BlockSeconds;
        var (from, to) = (loudness, loudness = LoudnessNow());
        for (var i = 0; i < samples.Length; i++)
            samples[i] *= from + (to - from) * i / BlockLength;
    }

    float PitchNow()
    {
        var way = Math.Min(1, time / note.Length);
        var trembling = instrument.Vibrato * MathF.Sin(time * 5.2f * MathF.Tau) * Math.Min(1, time * 4);
        return note.Pitch + (note.EndPitch - note.Pitch) * way * way * (3 - 2 * way) + trembling;
    }

    float LoudnessNow()
    {
        if (IsOver)
            return 0;
        var swelling = time < instrument.Attack ? 0.5f - 0.5f * MathF.Cos(MathF.PI * time / instrument.Attack) : 1;
        return time < note.Length ? swelling : swelling * MathF.Pow(0.001f, (time - note.Length) / instrument.Release);
    }

    /// <summary>Adds the noise that belongs to the instrument's sound, at about the pitch of the note.</summary>
    void AddNoise(Span<float> samples, float frequency)
    {
        var strength = instrument.Noise * MathF.Pow(0.001f, time / instrument.Fade);
        var width = 2 * MathF.Sin(MathF.PI * Math.Min(0.16f, frequency / SampleRate));
        foreach (ref var sample in samples)
        {
            low += width * band;
            band += width * (random.NextSingle() * 2 - 1 - low - 0.7f * band);
            soft += (band - soft) * width;
            sample += soft * strength;
        }
    }

    /// <summary>Generates a pure tone that fades.</summary>
    /// <remarks>The tone is the height of a vector that rotates and becomes shorter with each sample.</remarks>
    struct Tone(float ratio, float strength, float fade)
    {
        /// <summary>The factor by which the tone's volume is multiplied with each sample, so that the tone fades.</summary>
        /// <remarks>Within a note, the higher tones fade sooner, as they do in wood and metal.</remarks>
        readonly float keep = MathF.Pow(0.001f, MathF.Pow(Math.Max(1, ratio), 0.6f) / fade / SampleRate);

        float x = strength;
        float y = 0;

        public void Add(Span<float> samples, float frequency)
        {
            frequency *= ratio;
            if (frequency > SampleRate * 0.45f)
                return;
            var (sin, cos) = MathF.SinCos(frequency / SampleRate * MathF.Tau);
            (sin, cos) = (sin * keep, cos * keep);
            var (x, y) = (this.x, this.y);
            foreach (ref var sample in samples)
            {
                sample += y;
                (x, y) = (x * cos - y * sin, x * sin + y * cos);
            }
            (this.x, this.y) = (x, y);
        }
    }
}
