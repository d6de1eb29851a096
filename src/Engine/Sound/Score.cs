using static Pellorin.Engine.SoundingNote;

namespace Pellorin.Engine;

/// <summary>The notes of a sound or a piece of music.</summary>
sealed class Score
{
    readonly List<(Instrument Instrument, Note Note)> notes = [];

    /// <summary>Adds a voice without bars: each word lasts one step.</summary>
    public void Add(Instrument instrument, string[] words) => Add(instrument, words, null, 0, instrument.Step * words.Length);

    /// <summary>Adds a bar, divided evenly into its words.</summary>
    /// <param name="chord">What notes without a name are tones of.</param>
    public void Add(Instrument instrument, string[] words, Chord? chord, float start, float length)
    {
        for (var i = 0; i < words.Length; i++)
        {
            var (now, step) = (start + length * i / words.Length, length / words.Length);
            if (words[i] == "-")
                HoldOn(instrument, now, step);
            else if (words[i] != ".")
                foreach (var name in words[i].Split('+'))
                {
                    var ends = name.Split('~');
                    notes.Add((instrument, new(Find(ends[0]), Find(ends[^1]), now, step)));
                }
        }

        int Find(string name) =>
            chord == null || name != "" && char.IsAsciiLetterUpper(name[0]) ? Pitch.Parse(name) : chord.Find(name, instrument.LowestPitch);
    }

    void HoldOn(Instrument instrument, float now, float step)
    {
        for (var i = notes.Count - 1; i >= 0 && ReferenceEquals(notes[i].Instrument, instrument); i--)
            if (notes[i].Note is var note && Math.Abs(note.Start + note.Length - now) < 0.001f)
                notes[i] = (instrument, note with { Length = note.Length + step });
    }

    /// <summary>Plays a short sound. Its highest sample is half of full scale, if the loudest voice has the volume 1.</summary>
    public short[] Play()
    {
        const int Echoes = SampleRate * 2 / 5 / BlockLength, FadeOut = SampleRate / 10;
        var next = Begin();
        var heard = new List<float>();
        var (left, right) = (new float[BlockLength], new float[BlockLength]);
        for (var silentBlocks = 0; silentBlocks < Echoes; silentBlocks++)
        {
            if (next(left, right))
                silentBlocks = 0;
            heard.AddRange(left);
        }
        for (var i = 0; i < FadeOut; i++)
            heard[^(i + 1)] *= (float)i / FadeOut;
        var highest = heard.Max(MathF.Abs);
        var scale = highest == 0 ? 0 : 0.5f * notes.Max(entry => entry.Instrument.Volume) / highest;
        return [.. heard.Select(sample => ToSample(sample * scale))];
    }

    /// <summary>Plays a piece in two channels, again and again: each call gives the next half second.</summary>
    /// <param name="length">Seconds until it begins anew, while its end still sounds.</param>
    public Func<short[]> Perform(float length)
    {
        const float Volume = 0.25f; // it stays behind the effects
        var next = Begin(length);
        var (left, right) = (new float[BlockLength], new float[BlockLength]);
        return () =>
        {
            var samples = new short[SampleRate]; // small enough for the quick part of the heap
            for (var i = 0; i < samples.Length;)
            {
                next(left, right);
                for (var j = 0; j < BlockLength; j++)
                    (samples[i++], samples[i++]) = (ToSample(left[j] * Volume), ToSample(right[j] * Volume));
            }
            return samples;
        };
    }

    /// <returns>Makes the next block for each ear, and tells whether any note sounds or is still to come.</returns>
    Func<float[], float[], bool> Begin(float repeatAfter = 0)
    {
        var ordered = notes.OrderBy(entry => entry.Note.Start).ToArray();
        var room = new Room();
        var touch = new Random();
        var (index, block) = (0, 0);
        return (left, right) =>
        {
            for (; index < ordered.Length && ordered[index].Note.Start <= block * BlockSeconds; index++)
            {
                // a player's hands are never quite even
                var strength = repeatAfter > 0 ? 0.75f + touch.NextSingle() / 4 : 1;
                room.Add(new(ordered[index].Instrument, ordered[index].Note, strength));
            }
            room.Listen(left, right);
            block++;
            if (repeatAfter > 0 && block * BlockSeconds >= repeatAfter)
                (index, block) = (0, 0);
            return index < ordered.Length || !room.IsSilent;
        };
    }

    static short ToSample(float value) => (short)(Math.Clamp(value, -1, 1) * short.MaxValue);
}
