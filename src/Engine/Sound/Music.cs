namespace Pellorin.Engine;

/// <summary>Reads a piece of music, see <see cref="SoundBook"/>.</summary>
sealed class Music
{
    sealed record Voice(string Name, Instrument Instrument, List<string[]> Bars);

    sealed record Part(List<Voice> Voices)
    {
        public List<Chord> Chords { get; set; } = [];
    }

    readonly Dictionary<string, Part> parts = [];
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
                    ReadVoiceOrChords(line.Words, readVoice);
                else
                    ReadHeading(line.Words);
            });
        var time = 0f;
        foreach (var name in order)
        {
            var played = Find(name);
            for (var i = 0; i < played.Chords.Count; i++, time += bar)
                foreach (var voice in played.Voices)
                    Score.AddBar(voice.Instrument, voice.Bars[i % voice.Bars.Count], played.Chords[i], time, bar);
        }
        Score.Length = time;
    }

    public Score Score { get; } = new();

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
                parts[name] = part = new([.. Find(other).Voices]) { Chords = Find(other).Chords };
                break;
            default:
                throw new FormatException("it begins no part");
        }
        ownVoices.Clear();
    }

    void ReadVoiceOrChords(string[] words, Func<string[], (Instrument, string[])> readVoice)
    {
        if (part == null)
            throw new FormatException("it belongs to no part");
        if (words[0] == "chords")
        {
            part.Chords = [.. words[1..].Select(name => new Chord(name))];
            return;
        }
        if (ownVoices.Add(words[0]))
            part.Voices.RemoveAll(voice => voice.Name == words[0]);
        var (instrument, notes) = readVoice(words);
        part.Voices.Add(new(words[0], instrument,
            [.. string.Join(' ', notes).Split('|').Select(text => text.Split(' ', StringSplitOptions.RemoveEmptyEntries))]));
    }

    Part Find(string name) => parts.GetValueOrDefault(name) ?? throw new FormatException($"there is no part \"{name}\"");
}
