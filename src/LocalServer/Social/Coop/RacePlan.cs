namespace Pellorin.LocalServer;

/// <summary>When the tribes race, and for which ships. All times are in seconds.</summary>
public sealed record RacePlan
{
    /// <param name="Level">Of the players that it is for.</param>
    /// <param name="Wishes">What one slot of each line takes.</param>
    /// <param name="Slots">Of each line.</param>
    public sealed record Ship(int Level, List<(Resource.Type Product, int Count)> Wishes, int Slots, int Score);

    /// <summary>The client's countdown ends a second early, and the race must be there by then.</summary>
    public const int Lead = 2;

    /// <param name="folder">Its tables.</param>
    public RacePlan(string folder)
    {
        var facts = new Table(Path.Combine(folder, "race.txt")).Rows.ToDictionary(row => row["fact"], row => Cell.Seconds(row["value"]));
        (Interval, Enrolment, Thought, SlotTime, ShipTime) = (facts["interval"], facts["enrolment"], facts["thought"], facts["slot"], facts["ship"]);
        Ships = new Table(Path.Combine(folder, "ships.txt")).Rows.ConvertAll(row => new Ship(row.Number("level"),
            [.. row["wishes[]"].Split(", ").Select(wish => wish.Split(' ')).Select(wish => (Resource.GetType(wish[1]), int.Parse(wish[0])))],
            row.Number("slots"), row.Number("score")));
    }

    public List<Ship> Ships { get; }

    /// <summary>From one race to the next.</summary>
    public int Interval { get; init; }

    /// <summary>From the beginning of the interval to that of the race.</summary>
    public int Enrolment { get; init; }

    /// <summary>Until a made-up leader enrols his tribe or chooses a ship, so that the player can be first.</summary>
    public int Thought { get; init; }

    /// <summary>Until a made-up member of the player's tribe fills a slot.</summary>
    public int SlotTime { get; init; }

    /// <summary>Until another tribe has filled a ship.</summary>
    public int ShipTime { get; init; }

    /// <summary>The number of the interval that the moment lies in.</summary>
    public int GetId(int time) => time / Interval;

    public int GetEnd(int start) => (GetId(start) + 1) * Interval;

    /// <summary>When enrolment ends and the next race begins.</summary>
    public int GetNextStart(int now)
    {
        var start = GetId(now) * Interval + Enrolment;
        return now < start - Lead ? start : start + Interval;
    }
}
