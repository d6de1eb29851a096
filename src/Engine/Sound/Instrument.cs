namespace Pellorin.Engine;

/// <summary>How a note sounds: some pure tones together, and a breath of noise. <see cref="SoundBook"/> tells how to write one.</summary>
sealed record Instrument
{
    // in seconds; what fades is a thousandth then
    public float Attack { get; private init; } = 0.004f;
    public float Fade { get; private init; } = float.PositiveInfinity;
    public float Release { get; private init; } = float.PositiveInfinity;

    /// <summary>Each a multiple of the pitch, with its strength.</summary>
    public (float Ratio, float Strength)[] Tones { get; private init; } = [(1, 1)];

    public float Noise { get; private init; }

    /// <summary>In half-tones.</summary>
    public float Vibrato { get; private init; }

    public float Volume { get; private init; } = 1;

    /// <summary>From -1, the left, to 1.</summary>
    public float Pan { get; private init; }

    /// <summary>How much comes back from the walls.</summary>
    public float Echo { get; private init; } = 0.2f;

    /// <summary>Seconds from note to note, where there are no bars.</summary>
    public float Step { get; private init; } = 0.07f;

    /// <summary>The lowest note that a chord's tones are counted from.</summary>
    public int LowestPitch { get; private init; } = 60;

    /// <summary>The same instrument with some things changed, such as "fade=300".</summary>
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
