namespace Pellorin.Engine;

/// <summary>The notes of a sound or a piece of music, each with its time.</summary>
sealed class Score
{
    readonly record struct Note(Instrument Instrument, float Pitch, float EndPitch, float Start, float Length);

    readonly List<Note> notes = [];

    /// <summary>In seconds, for music that begins again; a sound ends when its last note is over.</summary>
    public float? Length { get; set; }

    /// <summary>Adds a voice without bars: each word lasts one step.</summary>
    public void Add(Instrument instrument, ReadOnlySpan<string> words)
    {
        for (var i = 0; i < words.Length; i++)
            Add(instrument, words[i], null, i * instrument.Step, instrument.Step);
    }

    /// <summary>Adds a bar of a voice, divided evenly into its words.</summary>
    public void AddBar(Instrument instrument, string[] words, Chord chord, float start, float length)
    {
        for (var i = 0; i < words.Length; i++)
            Add(instrument, words[i], chord, start + length * i / words.Length, length / words.Length);
    }

    void Add(Instrument instrument, string word, Chord? chord, float start, float length)
    {
        if (word == ".")
            return;
        if (word == "-")
        {
            // all notes that end here go on
            for (var i = notes.Count - 1; i >= 0 && notes[i].Instrument == instrument; i--)
                if (Math.Abs(notes[i].Start + notes[i].Length - start) < 0.001f)
                    notes[i] = notes[i] with { Length = notes[i].Length + length };
            return;
        }
        foreach (var note in word.Split('+'))
        {
            var ends = note.Split('~');
            notes.Add(new(instrument, Find(ends[0]), Find(ends[^1]), start, length));
        }

        float Find(string name) => chord != null && !char.IsAsciiLetterUpper(name[0]) ? chord.Find(name, instrument.LowestPitch) : Pitch.Parse(name);
    }

    /// <summary>Plays all notes. The highest sample is half of full scale at the volume 1 of the loudest voice.</summary>
    public short[] Render(int channels)
    {
        if (notes.Count == 0)
            return [];
        var played = new Dictionary<(Instrument, float, float, float), float[]>();
        var touch = new Random(notes.Count);
        var sounding = notes.ConvertAll(note =>
        {
            var key = (note.Instrument, note.Pitch, note.EndPitch, MathF.Round(note.Length, 3));
            if (!played.TryGetValue(key, out var samples))
                played[key] = samples = note.Instrument.Play(note.Pitch, note.EndPitch, note.Length);
            // a player's hands are never quite even
            var (late, strength) = Length == null ? (0, 1) : (touch.NextSingle() * 0.012f, 0.8f + touch.NextSingle() * 0.2f);
            return (note.Instrument, Samples: samples, Start: (int)((note.Start + late) * Instrument.SampleRate), Strength: strength);
        });
        var length = Length is { } seconds
            ? (int)(seconds * Instrument.SampleRate)
            : sounding.Max(note => note.Start + note.Samples.Length) + Room.Tail;
        var room = new Room(length, channels, isLoop: Length != null);
        foreach (var (instrument, samples, start, strength) in sounding)
            room.Add(samples, start, instrument.Volume * strength, instrument.Pan, instrument.Echo);
        return room.Record(0.5f * notes.Max(note => note.Instrument.Volume));
    }
}
