namespace Pellorin.LocalServer;

/// <summary>The simulated players with their tribes and messages, which keep the game lively for a player without real neighbors.</summary>
public sealed class People
{
    const int FirstId = 101;

    /// <summary>The experience at which a player completes a level, for each level from 1.</summary>
    readonly List<int> levels = [];

    public People()
    {
    }

    /// <param name="folder">The folder that contains the tables about the simulated players.</param>
    public People(string folder)
    {
        levels = new Table(Path.Combine(folder, "..", "Rules", "levels.txt")).Rows.ConvertAll(row => row.Number("maxXp"));
        All = [.. new Table(Path.Combine(folder, "people.txt")).Rows.Select((row, index) => new SimulatedPlayer(
            FirstId + index, row["name"], row.Number("xp"), row.Number("likes"), row["city"], row["tribe"], RoleOf(row["role"])))];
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
        Greetings = new Table(Path.Combine(folder, "greetings.txt")).Rows.ConvertAll(row => new WelcomeMessage(
            Enum.Parse<ServerMessageManager.MessageType>(row["type"]), Cell.Seconds(row["after"]), row["sender"], row["icon"],
            Filled(row["text"]), Filled(row["link"]),
            Filled(row["goods"]).Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                .Select(item => item.Split(' ')).ToDictionary(item => item[1], item => int.Parse(item[0])),
            letters.Columns.Contains(row["text"])
                ? letters.Rows.ToDictionary(letter => letter["language"], letter => letter[row["text"]]) : new()));
        Race = new(folder);
        (Welcomes, Answers) = (ReadTexts("welcomes"), ReadTexts("answers"));

        Dictionary<string, List<string>> ReadTexts(string name) => new Table(Path.Combine(folder, name + ".txt")).Rows
            .GroupBy(row => row["language"], row => row["text"]).ToDictionary(texts => texts.Key, texts => texts.ToList());
    }

    public IReadOnlyList<SimulatedPlayer> All { get; } = [];

    /// <summary>The tribes of the simulated players, as they are when the server starts for the first time.</summary>
    public IReadOnlyList<TribeData> Tribes { get; } = [];

    /// <summary>The messages that every new player receives in the inbox during the first days.</summary>
    public List<WelcomeMessage> Greetings { get; } = [];

    /// <summary>The schedule of the ship races between tribes, and the ships for them. Null if there are no races.</summary>
    public RacePlan? Race { get; set; }

    /// <summary>The chat messages with which simulated players welcome a new member of their tribe, by language, such as "fa_IR".</summary>
    public IReadOnlyDictionary<string, List<string>> Welcomes { get; } = new Dictionary<string, List<string>>();

    /// <summary>The chat messages with which simulated players can answer a player, by language, such as "fa_IR".</summary>
    public IReadOnlyDictionary<string, List<string>> Answers { get; } = new Dictionary<string, List<string>>();

    /// <summary>Returns the level of a simulated player with the given experience.</summary>
    public int LevelOf(int xp) => 1 + levels.Count(maxXp => maxXp <= xp);

    static string Filled(string cell) => cell == "-" ? "" : cell;

    public static Tribe.TribeRole RoleOf(string name) =>
        name == "-" ? Tribe.TribeRole.NONE : Enum.Parse<Tribe.TribeRole>(name, ignoreCase: true);
}
