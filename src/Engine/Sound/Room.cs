namespace Pellorin.Engine;

/// <summary>Where notes sound together, with soft echoes from the walls. A loop's end flows into its beginning.</summary>
sealed class Room(int length, int channels, bool isLoop)
{
    /// <summary>How many samples the echoes go on after the last note.</summary>
    public const int Tail = Instrument.SampleRate * 2 / 5;

    // lengths without common divisors, so that no pitch rings
    static readonly int[] ways = [1123, 1409, 1637, 1901];

    readonly float[][] direct = Make(length, channels);
    readonly float[] toWalls = new float[length];

    public void Add(float[] samples, int start, float volume, float pan, float echo)
    {
        for (var channel = 0; channel < channels; channel++)
            Mix(samples, direct[channel], start, channels == 1 ? volume : volume * MathF.Sqrt(channel == 0 ? 1 - pan : 1 + pan));
        Mix(samples, toWalls, start, volume * echo);
    }

    /// <summary>All that was heard, with this highest sample.</summary>
    public short[] Record(float peak)
    {
        AddEchoes();
        var highest = direct.Max(samples => samples.Max(MathF.Abs));
        var scale = highest > 0 ? peak / highest * short.MaxValue : 0;
        var ending = isLoop ? 0 : Math.Min(length, Tail / 4);
        var record = new short[length * channels];
        for (var channel = 0; channel < channels; channel++)
            for (var i = 0; i < length; i++)
            {
                var loudness = length - i <= ending ? scale * (length - 1 - i) / ending : scale;
                record[i * channels + channel] = (short)MathF.Round(direct[channel][i] * loudness);
            }
        return record;
    }

    void Mix(float[] samples, float[] target, int start, float volume)
    {
        for (var done = 0; done < samples.Length;)
        {
            var at = (start + done) % length;
            var count = Math.Min(samples.Length - done, length - at);
            var from = samples.AsSpan(done, count);
            var to = target.AsSpan(at, count);
            for (var i = 0; i < from.Length; i++)
                to[i] += from[i] * volume;
            done += count;
        }
    }

    /// <summary>Four walls throw the sound to each other; each swallows some of it, most of all what is high.</summary>
    void AddEchoes()
    {
        var walls = Array.ConvertAll(ways, way => new float[way]);
        var (a, b, c, d) = (0f, 0f, 0f, 0f);
        const float Thrown = 0.78f, Brightness = 0.45f;
        // the echoes of a loop's end are there when it begins
        for (var i = isLoop ? -Math.Min(length, Instrument.SampleRate * 2) : 0; i < length; i++)
        {
            var now = i + 2 * Instrument.SampleRate;
            ref var first = ref walls[0][now % ways[0]];
            ref var second = ref walls[1][now % ways[1]];
            ref var third = ref walls[2][now % ways[2]];
            ref var fourth = ref walls[3][now % ways[3]];
            a += (first - a) * Brightness;
            b += (second - b) * Brightness;
            c += (third - c) * Brightness;
            d += (fourth - d) * Brightness;
            var heard = toWalls[i < 0 ? i + length : i];
            first = heard + Thrown * 0.5f * (a + b + c + d);
            second = heard + Thrown * 0.5f * (a - b + c - d);
            third = heard + Thrown * 0.5f * (a + b - c - d);
            fourth = heard + Thrown * 0.5f * (a - b - c + d);
            if (i < 0)
                continue;
            direct[0][i] += a + c;
            if (channels > 1)
                direct[1][i] += b + d;
        }
    }

    static float[][] Make(int length, int channels) => [.. Enumerable.Range(0, channels).Select(_ => new float[length])];
}
