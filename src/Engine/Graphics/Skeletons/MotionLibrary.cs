using System.Numerics;

namespace Pellorin.Engine;

/// <summary>The animations that all skeletons (animated figures) share.</summary>
/// <remarks>
/// An animation moves named slots, which are parts of a skeleton. Slots that a skeleton does not have are skipped, so one animation works
/// for many skeletons. The animations are read from a text such as this:
/// <code>
/// busy 2                                    an animation and its length in seconds
///   body   scale 0:1 1:1.02,0.98 2:1        the changes to a slot: each key is time:value
///   wheel  turn steady 0:0 2:-360           with constant speed instead of a soft start and end at each key
///   smoke* move 0:0,0 2:4,30                for all slots whose names start with "smoke"
///   smoke* fade 0:0 0.4:1 2:0
/// for char-*                                the following animations are only for skeletons with such names
/// idle 1.6
/// </code>
/// The possible changes are move x,y (in drawing units, y upwards), turn (in degrees, counterclockwise), scale, fade (alpha) and tint
/// (a color). With "step", the value jumps from key to key. If two animations have the same name, the later one is used. Text after //
/// is a comment.
/// </remarks>
public sealed class MotionLibrary
{
    readonly List<(string Skeletons, Motion Motion)> motions = [];

    /// <summary>Reads animations from the text of an animation file.</summary>
    /// <param name="name">The name of the text, for error messages.</param>
    /// <exception cref="FormatException">A line cannot be read. The message contains the line.</exception>
    public MotionLibrary(string name, string text)
    {
        var (skeletons, number) = ("*", 0);
        List<SlotMotion>? lines = null;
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

    /// <summary>Reads the animations from a file, or logs an error and returns an empty library if the file cannot be read.</summary>
    /// <remarks>Without animations, nothing moves.</remarks>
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

    /// <summary>
    /// Returns the animation with the given name that applies to the skeleton with the given name, or null if there is none.
    /// </summary>
    /// <remarks>If there are several, the last one is returned.</remarks>
    internal Motion? Find(string skeleton, string motion) =>
        motions.FindLast(entry => Fits(entry.Skeletons, skeleton) && Fits(entry.Motion.Name, motion)).Motion;

    /// <summary>
    /// Whether a name matches a pattern, which is a complete name or the start of a name with an asterisk, such as "char-*".
    /// </summary>
    internal static bool Fits(string pattern, string name) =>
        pattern is [.. var beginning, '*'] ? name.StartsWith(beginning, StringComparison.Ordinal) : pattern == name;

    static SlotMotion ReadLine(string slot, string kindName, string[] words)
    {
        if (!Enum.TryParse<MotionKind>(kindName, ignoreCase: true, out var kind))
            throw new FormatException($"there is no \"{kindName}\"");
        var pace = words.Length > 0 && Enum.TryParse<Interpolation>(words[0], ignoreCase: true, out var given)
            ? given : (Interpolation?)null;
        var keys = words.Skip(pace == null ? 0 : 1).Select(word => ReadKey(kind, word)).ToArray();
        if (keys.Length == 0)
            throw new FormatException("it has no keys");
        for (var i = 1; i < keys.Length; i++)
            if (keys[i].Time <= keys[i - 1].Time)
                throw new FormatException("its keys are not in the order of time");
        return new(slot, kind, pace ?? Interpolation.Soft, keys);
    }

    static MotionKey ReadKey(MotionKind kind, string word)
    {
        if (word.Split(':') is not [var time, var value])
            throw new FormatException($"\"{word}\" is not time:value");
        if (kind == MotionKind.Tint)
        {
            var color = Color.Parse(value);
            return new(Number(time), new(color.R, color.G, color.B, color.A));
        }
        var numbers = value.Split(',').Select(Number).ToArray();
        return new(Number(time), new(numbers[0], numbers.Length > 1 ? numbers[1] : numbers[0], 0, 0));
    }

    static float Number(string text) =>
        float.TryParse(text, out var number) ? number : throw new FormatException($"\"{text}\" is no number");
}
