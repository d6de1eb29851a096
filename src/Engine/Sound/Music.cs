/*
 * Turns the lines of a piece into a Score in two passes. The constructor first reads each line in
 * order: unindented lines set the bar duration, the play order or the current part, and indented
 * lines add chords or voices to that part. Only then does it play the named parts one after
 * another, so "play" may name parts that are defined further down, and the last "bar" value
 * applies to the whole piece.
 */
namespace Pellorin.Engine;

/// <summary>Reads a piece of music from the lines of its text file.</summary>
/// <remarks><see cref="SoundBook"/> describes the format.</remarks>
sealed class Music
{
    /// <summary>
    /// Line is kept because the notes are parsed only when the part is played, and errors found
    /// then must still name their line.
    /// </summary>
    sealed record Voice(TextLine Line, Instrument Instrument, List<string[]> Bars);

    sealed record Part(List<Voice> Voices)
    {
        public List<Chord> Chords { get; set; } = [];
    }

    readonly Dictionary<string, Part> parts = [];
    /// <summary>
    /// First words of the voice lines read since the last heading. The first line with such a word
    /// replaces inherited voices, while further ones play alongside it.
    /// </summary>
    readonly HashSet<string> ownVoices = [];
    Part? part;
    float bar = 2;
    string[] order = [];

    public Music(List<TextLine> lines, Func<string[], (Instrument, string[])> readVoice)
    {
        foreach (var line in lines)
            line.Do(() =>
            {
                if (line.IsIndented)
                    ReadVoiceOrChords(line, readVoice);
                else
                    ReadHeading(line.Words);
            });
        foreach (var name in order)
            Play(Find(name));
        // Parts without chords take no time, and a length of 0 would make the score play once
        // instead of repeating.
        if (Length == 0)
            throw new FormatException("nothing is played");
    }

    public Score Score { get; } = new();

    /// <summary>The duration of the piece in seconds, after which it repeats.</summary>
    public float Length { get; private set; }

    void Play(Part played)
    {
        foreach (var voice in played.Voices)
            voice.Line.Do(() =>
            {
                // All bars of one voice are added in a row, because a "-" that begins a bar
                // extends the notes added last, and only those of the same instrument. With 3
                // chords and 2 bars, the voice plays bars 0, 1, 0.
                for (var i = 0; i < played.Chords.Count; i++)
                    Score.Add(voice.Instrument, voice.Bars[i % voice.Bars.Count], played.Chords[i], Length + i * bar, bar);
            });
        // Advances only after all voices, so that they start together. Two chords with a bar of
        // 2.4 add 4.8 seconds.
        Length += played.Chords.Count * bar;
    }

    void ReadHeading(string[] words)
    {
        switch (words)
        {
            case ["bar", var seconds]:
                bar = float.Parse(seconds);
                break;
            case ["play", .. var names]:
                order = names;
                break;
            case [var name]:
                parts[name] = part = new([]);
                break;
            case [var name, "like", var other]:
                // The voice list is copied because later lines change it in place. The chords can
                // be shared, as a "chords" line assigns a new list. The other part must already
                // have been read.
                parts[name] = part = new([.. Find(other).Voices]) { Chords = Find(other).Chords };
                break;
            default:
                throw new FormatException("it begins no part");
        }
        ownVoices.Clear();
    }

    void ReadVoiceOrChords(TextLine line, Func<string[], (Instrument, string[])> readVoice)
    {
        var words = line.Words;
        if (part == null)
            throw new FormatException("it belongs to no part");
        if (words[0] == "chords")
        {
            part.Chords = [.. words[1..].Select(name => new Chord(name))];
            return;
        }
        if (ownVoices.Add(words[0]))
            part.Voices.RemoveAll(voice => voice.Line.Words[0] == words[0]);
        var (instrument, notes) = readVoice(words);
        // "1 2 | 3" becomes the bars [1, 2] and [3]. Nothing between two bar signs gives a bar
        // without words, which is silent.
        part.Voices.Add(new(line, instrument,
            [.. string.Join(' ', notes).Split('|').Select(text => text.Split(' ', StringSplitOptions.RemoveEmptyEntries))]));
    }

    Part Find(string name) => parts.GetValueOrDefault(name) ?? throw new FormatException($"there is no part \"{name}\"");
}
