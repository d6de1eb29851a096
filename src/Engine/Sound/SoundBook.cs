using System.Collections.Concurrent;

namespace Pellorin.Engine;

/// <summary>All sounds and music of the game, which are generated from notes in text files.</summary>
/// <remarks>
/// The file "instruments.txt" defines the instruments:
/// <code>
/// glass  attack=3 fade=900 tones=1,2.76:0.3,5.4:0.1     # times in milliseconds; tones as multiples of the pitch, with strengths
/// </code>
/// Further properties are release, noise, vibrato, volume, pan and echo. Properties that are not set have default values. Each other file
/// in the same folder is a list of short sounds. An indented line is an additional voice of the sound above it:
/// <code>
/// coin   glass volume=0.5 step=60   E6 A6 - .            # "-" holds a note, "." is silent, C5+E5 plays both, C5~E5 glides
///        wood                       . . C4
/// </code>
/// Each file in a subfolder is a piece of music. It consists of parts, with one chord for each bar. The time of a bar is divided evenly
/// between its words. A voice with fewer bars than there are chords repeats its bars.
/// <code>
/// bar 2.4                                                # the duration of a bar in seconds
/// play verse verse2 verse
/// verse
///   chords  Cmaj7 Am7
///   harp    from=E4   1 2 3 4 | 4 3 2 1                  # tones of the chord, counted from E4 upwards
///   flute   E5 - G5 . | C5
/// verse2 like verse                                      # uses the voices of "verse", except for those that are listed here
///   flute   G5 | A5
/// </code>
/// </remarks>
public sealed class SoundBook
{
    readonly Dictionary<string, Instrument> instruments = [];
    readonly Dictionary<string, List<TextLine>> sounds = [];
    readonly ConcurrentDictionary<string, Lazy<AudioClip>> made = [];

    /// <summary>Reads the text files in a folder, which contain the notes of all short sounds, and finds the files with music.</summary>
    /// <remarks>The sounds themselves are generated later. The files with music are also read later.</remarks>
    /// <exception cref="FormatException">A line cannot be read. The message contains its file and number.</exception>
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

    /// <summary>The names of all sounds and pieces of music, in the form "group/name".</summary>
    public IReadOnlyCollection<string> Names => sounds.Keys;

    /// <summary>
    /// Returns a sound or a piece of music by its group and name, or null if it does not exist. Can be called on any thread.
    /// </summary>
    /// <remarks>A sound is generated when it is first requested.</remarks>
    /// <exception cref="FormatException">A line cannot be read. The message contains its file and number.</exception>
    public AudioClip? Find(string group, string name) => sounds.ContainsKey($"{group}/{name}") ? Get($"{group}/{name}") : null;

    /// <summary>Generates all sounds in advance, so that they can be played without a delay.</summary>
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

    /// <summary>
    /// Reads the part of a sound for one instrument: the instrument's name, changes to it such as "fade=300", and its notes.
    /// </summary>
    (Instrument Instrument, string[] Notes) ReadVoice(string[] words)
    {
        if (!instruments.TryGetValue(words.FirstOrDefault(""), out var instrument))
            throw new FormatException($"there is no instrument \"{words.FirstOrDefault()}\"");
        var changes = words.Skip(1).TakeWhile(word => word.Contains('=')).ToArray();
        return (instrument.With(changes), words[(1 + changes.Length)..]);
    }
}
