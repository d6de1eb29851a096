namespace Pellorin.Engine;

/// <summary>A line of a sound file, without its remark.</summary>
sealed record TextLine(string File, int Number, bool IsIndented, string[] Words)
{
    public static List<TextLine> Read(string path) =>
    [
        .. System.IO.File.ReadLines(path)
            .Select((text, i) => new TextLine(Path.GetFileName(path), i + 1, text.StartsWith(' '),
                WithoutRemark(text).Split(' ', StringSplitOptions.RemoveEmptyEntries)))
            .Where(line => line.Words.Length > 0),
    ];

    /// <summary>Names the line in what goes wrong with it.</summary>
    public void Do(Action work)
    {
        try
        {
            work();
        }
        catch (FormatException error)
        {
            throw new FormatException($"{File}, line {Number}: {error.Message}");
        }
    }

    /// <summary>A remark begins with "# "; the sign within a word is a sharp note.</summary>
    static string WithoutRemark(string text) => text.StartsWith('#') ? "" : text.Split(" #")[0];
}
