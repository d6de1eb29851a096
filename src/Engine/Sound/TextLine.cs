namespace Pellorin.Engine;

/// <summary>A line of a sound file, divided into words and without its comment.</summary>
sealed record TextLine(string File, int Number, bool IsIndented, string[] Words)
{
    public static List<TextLine> Read(string path) =>
    [
        .. System.IO.File.ReadLines(path)
            .Select((text, i) => new TextLine(Path.GetFileName(path), i + 1, text.StartsWith(' '),
                WithoutRemark(text).Split(' ', StringSplitOptions.RemoveEmptyEntries)))
            .Where(line => line.Words.Length > 0),
    ];

    /// <summary>
    /// Runs an action that processes this line, and adds the file name and line number to the message if it throws a
    /// <see cref="FormatException"/>.
    /// </summary>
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

    /// <summary>Returns a line without its comment, which starts with " #".</summary>
    /// <remarks>Within a word, # is the sign for a sharp note.</remarks>
    static string WithoutRemark(string text) => text.StartsWith('#') ? "" : text.Split(" #")[0];
}
