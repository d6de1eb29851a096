namespace Pellorin.Tutorial;

/// <summary>A popup that the game shows at the start of a session or at a new player level, such as the daily present.</summary>
public sealed class TrainingEvent
{
    public string type = "";
    public string key = "";

    /// <summary>The player levels at which the popup appears. Used only if the type is "on_levelup".</summary>
    public List<int> onLevelUp = [];

    /// <summary>
    /// The numbers of the sessions in which the popup appears, counted on this device. Used only if the type is "num_runs".
    /// </summary>
    public List<int> numRunsList = [];

    /// <summary>
    /// The position among the popups that appear in every session: 1 is shown first. Used only if the type is "each_runs".
    /// </summary>
    public int priorityValue;

    /// <summary>Reads a popup's entry from the game rules. Throws an exception if a value is missing or a number is invalid.</summary>
    internal static TrainingEvent Read(OrderedDictionary<string, Variant> map)
    {
        var (type, runs, levels, priority) =
            (map["type"].AsString, map["numRuns"].AsString, map["levels"].AsString, map["priority"].AsString);
        return new()
        {
            type = type,
            key = map["key"].AsString,
            numRunsList = type == "num_runs" && runs != "" ? ReadList(runs) : [],
            onLevelUp = type == "on_levelup" ? ReadList(levels) : [],
            priorityValue = type == "each_runs" ? int.Parse(priority) : 0,
        };
    }

    static List<int> ReadList(string text) => [.. text.Split(',').Select(int.Parse)];
}
