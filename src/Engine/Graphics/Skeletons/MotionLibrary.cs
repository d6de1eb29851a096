using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// The motions that all skeletons share, from a text that names slots. A slot that a skeleton does not have is skipped, so
/// one motion serves many drawings.
/// <code>
/// busy 2                                    a motion and its length in seconds
///   body   scale 0:1 1:1.02,0.98 2:1        what happens to a slot: each key is time:value
///   wheel  turn steady 0:0 2:-360           at one speed, instead of softly from key to key
///   smoke* move 0:0,0 2:4,30                all slots whose names begin so
///   smoke* fade 0:0 0.4:1 2:0
/// for char-*                                from here on only for skeletons of such names
/// idle 1.6
/// </code>
/// There is move x,y (in the drawing's units, y up), turn (degrees against the clock), scale, fade (alpha) and tint (a colour);
/// "step" jumps from value to value. Of two motions with one name the later one holds. // begins a remark.
/// </summary>
public sealed class MotionLibrary
{
    readonly List<(string Skeletons, Motion Motion)> motions = [];

    /// <exception cref="FormatException">A line that cannot be read; the message names it.</exception>
    public MotionLibrary(string name, string text)
    {
        var (skeletons, number) = ("*", 0);
        List<MotionLine>? lines = null;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            try
            {
                if (words is ["for", var pattern])
                    skeletons = pattern;
                else if (words is [var motion, var length])
                    motions.Add((skeletons, new(motion, Number(length), lines = [])));
                else if (words is [var slot, var kind, .. var keys] && lines != null)
                    lines.Add(ReadLine(slot, kind, keys));
                else if (words.Length > 0)
                    throw new FormatException("this is neither a motion nor a slot of one");
            }
            catch (FormatException error)
            {
                throw new FormatException($"{name}, line {number} ({line.Trim()}): {error.Message}");
            }
        }
    }

    public static MotionLibrary Empty { get; } = new("", "");

    /// <summary>Reads a file; one that cannot be read is logged, and nothing moves.</summary>
    public static MotionLibrary Read(string path)
    {
        try
        {
            return new(Path.GetFileName(path), File.ReadAllText(path));
        }
        catch (Exception error) when (error is IOException or FormatException)
        {
            Log.Error(error, $"reading the motions {path}");
            return Empty;
        }
    }

    internal Motion? Find(string skeleton, string motion) =>
        motions.FindLast(entry => Fits(entry.Skeletons, skeleton) && Fits(entry.Motion.Name, motion)).Motion;

    /// <summary>A pattern is a name, or the beginning of one and a star.</summary>
    internal static bool Fits(string pattern, string name) =>
        pattern is [.. var beginning, '*'] ? name.StartsWith(beginning, StringComparison.Ordinal) : pattern == name;

    static MotionLine ReadLine(string slot, string kindName, string[] words)
    {
        if (!Enum.TryParse<MotionKind>(kindName, ignoreCase: true, out var kind))
            throw new FormatException($"there is no \"{kindName}\"");
        var pace = words.Length > 0 && Enum.TryParse<Pace>(words[0], ignoreCase: true, out var given) ? given : (Pace?)null;
        var keys = words.Skip(pace == null ? 0 : 1).Select(word => ReadKey(kind, word)).ToArray();
        if (keys.Length == 0)
            throw new FormatException("it has no keys");
        for (var i = 1; i < keys.Length; i++)
            if (keys[i].Time <= keys[i - 1].Time)
                throw new FormatException("its keys are not in the order of time");
        return new(slot, kind, pace ?? Pace.Soft, keys);
    }

    static MotionKey ReadKey(MotionKind kind, string word)
    {
        if (word.Split(':') is not [var time, var value])
            throw new FormatException($"\"{word}\" is not time:value");
        if (kind == MotionKind.Tint)
            return new(Number(time), Color.Parse(value) is var color ? new(color.R, color.G, color.B, color.A) : default);
        var numbers = value.Split(',').Select(Number).ToArray();
        return new(Number(time), new(numbers[0], numbers.Length > 1 ? numbers[1] : numbers[0], 0, 0));
    }

    static float Number(string text) =>
        float.TryParse(text, out var number) ? number : throw new FormatException($"\"{text}\" is no number");
}
