namespace Pellorin.LocalServer;

/// <summary>A table that is read from a text file, whose first line contains the names of the columns.</summary>
/// <remarks>Cells are separated by at least two spaces, "-" is an empty cell, and "#" starts a comment.</remarks>
sealed class Table
{
    public sealed record Row(Table Table, int Line, string[] Cells)
    {
        public string this[string column] => Cells[Table.Find(column)];

        public int Number(string column) =>
            int.TryParse(this[column], out var number) ? number : throw Error($"\"{this[column]}\" is no number");

        public FormatException Error(string problem) => new($"{Path.GetFileName(Table.path)}, line {Line}: {problem}.");
    }

    readonly string path;

    public string Name => Path.GetFileNameWithoutExtension(path);
    public string[] Columns { get; } = [];
    public List<Row> Rows { get; } = [];

    public Table(string path)
    {
        this.path = path;
        var number = 0;
        foreach (var line in File.ReadLines(path))
        {
            number++;
            var cells = Split(line);
            if (cells.Length == 0)
                continue;
            if (Columns.Length == 0)
            {
                Columns = cells;
                continue;
            }
            Rows.Add(new Row(this, number, cells));
            if (cells.Length != Columns.Length)
                throw Rows[^1].Error($"{cells.Length} cells for {Columns.Length} columns");
        }
    }

    static string[] Split(string line) => line.Split('#')[0].Replace("\t", "  ")
        .Split("  ", StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    int Find(string column) => Array.IndexOf(Columns, column) is var index and >= 0
        ? index
        : throw new FormatException($"{Path.GetFileName(path)} has no column \"{column}\".");
}
