namespace Pellorin.Tutorial;

/// <summary>Something to show at the start of a session or with a new level.</summary>
public sealed class TrainingEvent
{
    public string type = "";
    public string key = "";

    /// <summary>Of "on_levelup": the levels.</summary>
    public List<int> onLevelUp = [];

    /// <summary>Of "num_runs": which sessions.</summary>
    public List<int> numRunsList = [];

    /// <summary>Of "each_runs": 1 comes first.</summary>
    public int priorityValue;

    /// <summary>A missing value and a number that is none are errors.</summary>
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
