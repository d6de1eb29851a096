using static Pellorin.Engine.SoundingNote;

namespace Pellorin.Engine;

/// <summary>The notes of a sound effect or a piece of music, from which the game generates the samples to play.</summary>
sealed class Score
{
    readonly List<(Instrument Instrument, Note Note)> notes = [];

    /// <summary>Adds the notes that one instrument plays in a short sound effect, written as words such as "C4".</summary>
    /// <remarks>Each word lasts for one step of the instrument.</remarks>
    public void Add(Instrument instrument, string[] words) => Add(instrument, words, null, 0, instrument.Step * words.Length);

    /// <summary>
    /// Adds the notes that one instrument plays in one bar of a piece of music, written as words: "C4" is a note, and "1" is the first tone
    /// of the given chord.
    /// </summary>
    /// <remarks>The time is divided evenly between the words.</remarks>
    /// <param name="words">The notes, and the signs for held notes and pauses.</param>
    /// <param name="chord">The chord whose tones can be used in the bar, such as "1". Null if there are only notes with names.</param>
    /// <param name="start">The time at which the bar starts, in seconds.</param>
    /// <param name="length">The duration of the bar in seconds.</param>
    public void Add(Instrument instrument, string[] words, Chord? chord, float start, float length)
    {
        for (var i = 0; i < words.Length; i++)
        {
            var (now, step) = (start + length * i / words.Length, length / words.Length);
            if (words[i] == "-")
                ExtendNotes(instrument, now, step);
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

    /// <summary>
    /// Extends the notes of an instrument that would end at the time <paramref name="now"/> by <paramref name="step"/> seconds, because the
    /// music holds them longer.
    /// </summary>
    void ExtendNotes(Instrument instrument, float now, float step)
    {
        for (var i = notes.Count - 1; i >= 0 && ReferenceEquals(notes[i].Instrument, instrument); i--)
            if (notes[i].Note is var note && Math.Abs(note.Start + note.Length - now) < 0.001f)
                notes[i] = (instrument, note with { Length = note.Length + step });
    }

    /// <summary>Generates the samples of a short sound effect.</summary>
    /// <remarks>If the loudest voice has the volume 1, the largest amplitude is half of the possible maximum.</remarks>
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

    /// <summary>
    /// Starts a piece of music that repeats every <paramref name="length"/> seconds, and returns a function that generates its next half
    /// second with each call.
    /// </summary>
    /// <remarks>The samples are for two channels.</remarks>
    /// <param name="length">Notes that still sound when the piece starts again fade out by themselves.</param>
    public Func<short[]> Perform(float length)
    {
        const float Volume = 0.25f; // The music is quieter than the sound effects.
        var next = Begin(length);
        var (left, right) = (new float[BlockLength], new float[BlockLength]);
        return () =>
        {
            // An array of this size is small enough to stay outside of .NET's large object heap, where memory is allocated more slowly.
            var samples = new short[SampleRate];
            for (var i = 0; i < samples.Length;)
            {
                next(left, right);
                for (var j = 0; j < BlockLength; j++)
                    (samples[i++], samples[i++]) = (ToSample(left[j] * Volume), ToSample(right[j] * Volume));
            }
            return samples;
        };
    }

    /// <summary>
    /// Returns a function that fills two arrays, for the left and right channels, with the next samples of the notes. The function returns
    /// false when only echoes follow. The notes repeat every <paramref name="repeatAfter"/> seconds, or are played only once if the value
    /// is 0.
    /// </summary>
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
                // In music, the notes vary in strength, as if a person played them.
                var strength = repeatAfter > 0 ? 0.75f + touch.NextSingle() / 4 : 1;
                room.Add(new(ordered[index].Instrument, ordered[index].Note, strength));
            }
            room.Listen(left, right);
            block++;
            if (repeatAfter > 0 && block * BlockSeconds >= repeatAfter)
                (index, block) = (0, 0);
            return index < ordered.Length || room.HasNotes;
        };
    }

    static short ToSample(float value) => (short)(Math.Clamp(value, -1, 1) * short.MaxValue);
}
