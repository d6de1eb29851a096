using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A line of a drawing in the .solid format, such as "box 0 0 0 1 1 1 red round=0.2", divided into its parts.</summary>
/// <remarks>
/// It consists of a verb such as "box", numbers and words in a fixed order, usually a color at their end, and options such as "round=0.2".
/// </remarks>
sealed class SolidLine
{
    public SolidLine(string[] words)
    {
        Verb = words[0];
        Words = [.. words.Skip(1).Where(word => !word.Contains('='))];
        Options = words.Skip(1).Where(word => word.Contains('=')).Select(word => word.Split('=', 2))
            .ToDictionary(pair => pair[0], pair => pair[1]);
    }

    public string Verb { get; }
    public string[] Words { get; }
    public Dictionary<string, string> Options { get; }
    public string Color => Words[^1];

    public float this[int index] => float.Parse(Words[index]);

    public Vector3 Point(int index) => new(this[index], this[index + 1], this[index + 2]);

    public Vector2 FlatPoint => new(this[0], this[1]);

    /// <summary>The lists of numbers in this line, such as the coordinates of several points.</summary>
    /// <remarks>Each word before the color is a list, whose numbers are separated by commas.</remarks>
    public IEnumerable<float[]> Lists => Words[..^1].Select(word => word.Split(',').Select(float.Parse).ToArray());

    public Vector3[] Points => [.. Lists.Select(p => new Vector3(p[0], p[1], p[2]))];

    public Vector2[] FlatPoints => [.. Lists.Select(p => new Vector2(p[0], p[1]))];

    /// <summary>
    /// Whether this line of a drawing file places a shape, such as a window, on the left side of a solid. If false, the shape is on the
    /// right side.
    /// </summary>
    /// <remarks>The first word after the verb must be "left" or "right".</remarks>
    public bool IsLeft => Words[0] switch
    {
        "left" => true,
        "right" => false,
        _ => throw new FormatException("a side is \"left\" or \"right\""),
    };

    public bool Has(string key) => Options.ContainsKey(key);

    public string Option(string key, string otherwise) => Options.GetValueOrDefault(key, otherwise);

    public float Number(string key, float otherwise) => Options.TryGetValue(key, out var text) ? float.Parse(text) : otherwise;
}
