using System.Collections.Concurrent;

namespace Pellorin.Engine;

/// <summary>
/// All sounds and music, written down as notes. The file "instruments.txt" has the instruments:
/// <code>
/// glass  attack=3 fade=900 tones=1,2.76:0.3,5.4:0.1     # milliseconds; tones as multiples of the pitch, each with its strength
/// </code>
/// There is also release, noise, vibrato, volume, pan and echo; what is left out is as usual. Any other file beside it is a
/// list of short sounds. An indented line is a further voice of the sound above:
/// <code>
/// coin   glass volume=0.5 step=60   E6 A6 - .            # "-" holds a note, "." is silent, C5+E5 is both, C5~E5 glides
///        wood                       . . C4
/// </code>
/// A file in a folder is a piece of music, of parts with a chord for each bar. A bar is divided evenly into its words; a
/// voice with fewer bars than there are chords begins again.
/// <code>
/// bar 2.4                                                # seconds
/// play verse verse2 verse
/// verse
///   chords  Cmaj7 Am7
///   harp    from=E4   1 2 3 4 | 4 3 2 1                  # tones of the chord, counted from E4 upwards
///   flute   E5 - G5 . | C5
/// verse2 like verse                                      # has the same voices, except for those that it names
///   flute   G5 | A5
/// </code>
/// </summary>
public sealed class SoundBook
{
    readonly Dictionary<string, Instrument> instruments = [];
    readonly Dictionary<string, List<TextLine>> sounds = [];
    readonly ConcurrentDictionary<string, Lazy<AudioClip>> made = [];

    /// <exception cref="FormatException">A line that cannot be read; the message names it.</exception>
    public SoundBook(string folder)
    {
        Folder = folder;
        foreach (var file in Directory.GetFiles(folder, "*.txt"))
        {
            var group = Path.GetFileNameWithoutExtension(file);
            List<TextLine>? sound = null;
            foreach (var line in TextLine.Read(file))
                if (group == "instruments")
                    line.Do(() => instruments[line.Words[0]] = new Instrument().With(line.Words[1..]));
                else if (line.IsIndented)
                    line.Do(() => (sound ?? throw new FormatException("it belongs to no sound")).Add(line));
                else if (!sounds.TryAdd($"{group}/{line.Words[0]}", sound = [line with { Words = line.Words[1..] }]))
                    line.Do(() => throw new FormatException($"there is a sound \"{line.Words[0]}\" already"));
        }
        foreach (var file in Directory.GetDirectories(folder).SelectMany(group => Directory.GetFiles(group, "*.txt")))
            sounds[$"{Path.GetFileName(Path.GetDirectoryName(file))}/{Path.GetFileNameWithoutExtension(file)}"] = [];
    }

    public string Folder { get; }

    /// <summary>Each as "group/name".</summary>
    public IReadOnlyCollection<string> Names => sounds.Keys;

    /// <summary>Each sound is made once, for whichever thread asks first. Null if there is none.</summary>
    /// <exception cref="FormatException">A line that cannot be read; the message names it.</exception>
    public AudioClip? Find(string group, string name) => sounds.ContainsKey($"{group}/{name}") ? Get($"{group}/{name}") : null;

    /// <summary>Makes all sounds ahead.</summary>
    public void MakeAll()
    {
        foreach (var path in Names)
            Get(path);
    }

    AudioClip Get(string path) => made.GetOrAdd(path, path => new(() => Make(path))).Value;

    AudioClip Make(string path)
    {
        var (name, voices) = (Path.GetFileName(path), sounds[path]);
        if (voices.Count == 0)
        {
            var music = new Music(TextLine.Read(Path.Combine(Folder, path + ".txt")), ReadVoice);
            return new([], 2, SoundingNote.SampleRate) { Name = name, Perform = () => music.Score.Perform(music.Length) };
        }
        var score = new Score();
        foreach (var line in voices)
            line.Do(() =>
            {
                var (instrument, notes) = ReadVoice(line.Words);
                score.Add(instrument, notes);
            });
        return new(score.Play(), 1, SoundingNote.SampleRate) { Name = name };
    }

    /// <summary>An instrument's name, changes to it, and what it plays.</summary>
    (Instrument Instrument, string[] Notes) ReadVoice(string[] words)
    {
        if (!instruments.TryGetValue(words.FirstOrDefault(""), out var instrument))
            throw new FormatException($"there is no instrument \"{words.FirstOrDefault()}\"");
        var changes = words.Skip(1).TakeWhile(word => word.Contains('=')).ToArray();
        return (instrument.With(changes), words[(1 + changes.Length)..]);
    }
}
