namespace Pellorin.Engine;

/// <summary>The sound of an instrument: a mixture of pure tones and noise, and how it changes over time.</summary>
/// <remarks><see cref="SoundBook"/> describes how instruments are written in text files.</remarks>
sealed record Instrument
{
    /// <summary>The time in which a note reaches its full volume, in seconds.</summary>
    public float Attack { get; private init; } = 0.004f;

    /// <summary>The time in which a held note fades to a thousandth of its volume, in seconds.</summary>
    public float Fade { get; private init; } = float.PositiveInfinity;

    /// <summary>The time in which a note fades to a thousandth of its volume after it is released, in seconds.</summary>
    public float Release { get; private init; } = float.PositiveInfinity;

    /// <summary>The pure tones that sound together in each note of the instrument.</summary>
    /// <remarks>Each tone has a frequency, as a multiple of the note's frequency, and a strength.</remarks>
    public (float Ratio, float Strength)[] Tones { get; private init; } = [(1, 1)];

    public float Noise { get; private init; }

    /// <summary>How far the pitch moves up and down while a note sounds, in semitones.</summary>
    public float Vibrato { get; private init; }

    public float Volume { get; private init; } = 1;

    /// <summary>The position of the sound between the speakers, from -1 (left) to 1 (right).</summary>
    public float Pan { get; private init; }

    /// <summary>How strongly the notes of this instrument echo. With 0, they have no echo.</summary>
    public float Echo { get; private init; } = 0.2f;

    /// <summary>The duration of each note in a short sound effect, in seconds.</summary>
    /// <remarks>In music, the duration depends on the bar instead.</remarks>
    public float Step { get; private init; } = 0.07f;

    /// <summary>The lowest pitch for tones that are written as numbers, such as "1" for the first tone of a chord.</summary>
    public int LowestPitch { get; private init; } = 60;

    /// <summary>Returns a copy of this instrument with the given changes, such as "fade=300".</summary>
    public Instrument With(IEnumerable<string> changes)
    {
        var changed = changes.Aggregate(this, (made, change) => made.With(change));
        return float.IsFinite(changed.Fade) || float.IsFinite(changed.Release) ? changed
            : throw new FormatException("an instrument needs \"fade\" or \"release\", or it never ends");
    }

    Instrument With(string change) => change.Split('=') switch
    {
        ["attack", var value] => this with { Attack = Milliseconds(value) },
        ["fade", var value] => this with { Fade = Milliseconds(value) },
        ["release", var value] => this with { Release = Milliseconds(value) },
        ["tones", var value] => this with { Tones = [.. value.Split(',').Select(Tone)] },
        ["noise", var value] => this with { Noise = Number(value) },
        ["vibrato", var value] => this with { Vibrato = Number(value) / 100 },
        ["volume", var value] => this with { Volume = Number(value) },
        ["pan", var value] => this with { Pan = Math.Clamp(Number(value), -1, 1) },
        ["echo", var value] => this with { Echo = Number(value) },
        ["step", var value] => this with { Step = Milliseconds(value) },
        ["from", var value] => this with { LowestPitch = Pitch.Parse(value) },
        _ => throw new FormatException($"an instrument has no \"{change}\""),
    };

    static (float, float) Tone(string text) => text.Split(':') switch
    {
        [var ratio] => (Number(ratio), 1),
        [var ratio, var strength] => (Number(ratio), Number(strength)),
        _ => throw new FormatException($"\"{text}\" is no tone"),
    };

    static float Milliseconds(string text) => Math.Max(0.001f, Number(text) / 1000);

    static float Number(string text) => float.TryParse(text, out var value) ? value : throw new FormatException($"\"{text}\" is no number");
}
