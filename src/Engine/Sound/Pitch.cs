namespace Pellorin.Engine;

/// <summary>Converts the names of notes, such as "C4", to numbers that count semitones.</summary>
/// <remarks>60 is C4, the middle C of a piano.</remarks>
static class Pitch
{
    const string Names = "C D EF G A B";

    public static float Frequency(float pitch) => 440 * MathF.Pow(2, (pitch - 69) / 12);

    /// <summary>Returns the pitch of a note such as "C#5" or "Bb3" as a number of semitones, where "C4" is 60.</summary>
    public static int Parse(string text)
    {
        var name = text.TrimEnd("0123456789".ToCharArray());
        return int.TryParse(text[name.Length..], out var octave) ? Tone(name) + 12 * (octave + 1) : throw NoNote(text);
    }

    /// <summary>Returns the position of a note such as "C#" within its octave, in semitones above C.</summary>
    public static int Tone(string name)
    {
        var tone = name.Length > 0 && name[0] != ' ' ? Names.IndexOf(name[0]) : -1;
        return tone < 0 ? throw NoNote(name) : name[1..] switch
        {
            "" => tone,
            "#" => tone + 1,
            "b" => tone - 1,
            _ => throw NoNote(name),
        };
    }

    static FormatException NoNote(string text) => new($"\"{text}\" is no note");
}
