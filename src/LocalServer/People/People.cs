namespace Pellorin.LocalServer;

/// <summary>The made-up players, for whoever plays alone: who they are, their tribes, and what they say.</summary>
public sealed class People
{
    const int FirstId = 101;

    public People()
    {
    }

    /// <param name="folder">Its tables.</param>
    public People(string folder)
    {
        All = [.. new Table(Path.Combine(folder, "people.txt")).Rows.Select((row, index) => new Person(
            FirstId + index, row["name"], row.Number("level"), row.Number("xp"), row.Number("likes"), row["city"], row["tribe"],
            RoleOf(row["role"])))];
        Tribes = [.. new Table(Path.Combine(folder, "tribes.txt")).Rows.Select((row, index) => new TribeData
        {
            Id = 1 + index,
            Name = row["name"],
            Description = row["description"],
            Level = row.Number("level"),
            Score = row.Number("score"),
            Gold = row.Number("gold"),
            Status = (int)Enum.Parse<Tribe.TribeStatus>(row["status"]),
            Members = [.. All.Where(person => person.Tribe == row["name"])
                .Select(person => new PlayerRecord { Id = person.Id, Name = person.Name, TribeRole = (int)person.Role })],
        })];
        var letters = new Table(Path.Combine(folder, "letters.txt"));
        Greetings = new Table(Path.Combine(folder, "greetings.txt")).Rows.ConvertAll(row => new Greeting(
            Enum.Parse<ServerMessageManager.MessageType>(row["type"]), Cell.Seconds(row["after"]), row["sender"], row["icon"],
            Filled(row["text"]), Filled(row["link"]),
            Filled(row["goods"]).Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                .Select(item => item.Split(' ')).ToDictionary(item => item[1], item => int.Parse(item[0])),
            letters.Columns.Contains(row["text"]) ? letters.Rows.ToDictionary(letter => letter["language"], letter => letter[row["text"]]) : new()));
        Race = new(folder);
        var answers = new Table(Path.Combine(folder, "answers.txt"));
        Answers = answers.Columns.ToDictionary(language => language, language => answers.Rows.ConvertAll(row => row[language]));
    }

    public IReadOnlyList<Person> All { get; } = [];

    /// <summary>As they begin.</summary>
    public IReadOnlyList<TribeData> Tribes { get; } = [];

    /// <summary>What waits for everybody at the beginning.</summary>
    public List<Greeting> Greetings { get; } = [];

    /// <summary>Their races; null where there are none.</summary>
    public RacePlan? Race { get; set; }

    /// <summary>By language, such as "fa_IR".</summary>
    public IReadOnlyDictionary<string, List<string>> Answers { get; } = new Dictionary<string, List<string>>();

    static string Filled(string cell) => cell == "-" ? "" : cell;

    public static Tribe.TribeRole RoleOf(string name) => name == "-" ? Tribe.TribeRole.NONE : Enum.Parse<Tribe.TribeRole>(name, ignoreCase: true);
}
