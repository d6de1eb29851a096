namespace Pellorin.Engine;

/// <summary>A chord of four tones with a name such as "Am7" or, if it has another bass note, "G6/B".</summary>
sealed class Chord
{
    static readonly Dictionary<string, int[]> kinds = new()
    {
        ["add9"] = [0, 2, 4, 7], ["maj7"] = [0, 4, 7, 11], ["6"] = [0, 4, 7, 9], ["7"] = [0, 4, 7, 10], ["sus"] = [0, 5, 7, 10],
        ["m7"] = [0, 3, 7, 10], ["madd9"] = [0, 2, 3, 7], ["m6"] = [0, 3, 7, 9],
    };

    readonly HashSet<int> tones;
    readonly int lowest;
    readonly int fifth;

    public Chord(string name)
    {
        var parts = name.Split('/');
        var length = parts[0].Length > 1 && parts[0][1] is '#' or 'b' ? 2 : 1;
        var root = Pitch.Tone(parts[0][..length]);
        if (!kinds.TryGetValue(parts[0][length..], out var steps))
            throw new FormatException($"\"{name}\" is no chord");
        tones = [.. steps.Select(step => (root + step) % 12)];
        lowest = parts.Length > 1 ? Pitch.Tone(parts[1]) : root;
        fifth = root + 7;
    }

    /// <summary>
    /// Returns the pitch of one tone of the chord, at or above the pitch <paramref name="from"/>. The tone is selected by a word from the
    /// music file.
    /// </summary>
    /// <remarks>An accompaniment that counts from a fixed pitch stays in the same range when the chord changes.</remarks>
    /// <param name="word">
    /// "1" for the chord's first tone from the given pitch upwards, "2" for the next one, and so on. "r" for the bass note, or "f" for the
    /// fifth.
    /// </param>
    /// <param name="from">The lowest possible pitch, in semitones.</param>
    public int Find(string word, float from)
    {
        var pitch = (int)from;
        if (word is "r" or "f")
            return pitch + ((word == "r" ? lowest : fifth) - pitch % 12 + 24) % 12;
        if (!int.TryParse(word, out var count) || count < 1)
            throw new FormatException($"\"{word}\" is no tone of a chord");
        for (; ; pitch++)
            if (tones.Contains(pitch % 12) && --count == 0)
                return pitch;
    }
}
