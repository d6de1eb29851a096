namespace Pellorin.LocalServer;

/// <summary>The schedule of the ship races between tribes, and the ships that tribes can choose in them.</summary>
/// <remarks>All times are in seconds.</remarks>
public sealed record RacePlan
{
    /// <summary>A ship that tribes can choose in a race.</summary>
    /// <param name="Level">The level of the players for whom the ship is suitable.</param>
    /// <param name="Wishes">The goods that a slot needs, for each order line of the ship.</param>
    /// <param name="Slots">The number of slots in each order line.</param>
    /// <param name="Score">The points for a completely loaded ship.</param>
    public sealed record Ship(int Level, List<(Resource.Type Product, int Count)> Wishes, int Slots, int Score);

    /// <summary>The server creates a ship race this number of seconds before the race starts.</summary>
    /// <remarks>The client's countdown ends a second early, and the race must exist by then.</remarks>
    public const int Lead = 2;

    /// <param name="folder">The folder that contains the tables "race" and "ships".</param>
    public RacePlan(string folder)
    {
        var facts = new Table(Path.Combine(folder, "race.txt")).Rows.ToDictionary(row => row["fact"], row => Cell.Seconds(row["value"]));
        (Interval, Enrolment, LeaderDelay, SlotTime, ShipTime) =
            (facts["interval"], facts["enrolment"], facts["thought"], facts["slot"], facts["ship"]);
        Ships = new Table(Path.Combine(folder, "ships.txt")).Rows.ConvertAll(row => new Ship(row.Number("level"),
            [.. row["wishes[]"].Split(", ").Select(wish => wish.Split(' '))
                .Select(wish => (Resource.GetType(wish[1]), int.Parse(wish[0])))],
            row.Number("slots"), row.Number("score")));
    }

    public List<Ship> Ships { get; }

    /// <summary>The time from the start of one ship race to the start of the next, in seconds.</summary>
    public int Interval { get; init; }

    /// <summary>The number of seconds before each ship race in which tribes can sign up for it.</summary>
    public int Enrolment { get; init; }

    /// <summary>
    /// The number of seconds after which a simulated tribe leader signs the tribe up for the race or chooses a ship, if no player has done
    /// so.
    /// </summary>
    public int LeaderDelay { get; init; }

    /// <summary>The number of seconds after which a simulated member of the player's tribe loads the next slot of the ship.</summary>
    public int SlotTime { get; init; }

    /// <summary>The number of seconds in which a tribe of simulated players loads a whole ship.</summary>
    public int ShipTime { get; init; }

    /// <summary>Returns the id of the ship race to which the given time belongs.</summary>
    /// <remarks>It is the number of the interval from one race to the next.</remarks>
    public int GetId(int time) => time / Interval;

    public int GetEnd(int start) => (GetId(start) + 1) * Interval;

    /// <summary>Returns the time when the next ship race starts and tribes can no longer sign up for it, in seconds since 1970.</summary>
    public int GetNextStart(int now)
    {
        var start = GetId(now) * Interval + Enrolment;
        return now < start - Lead ? start : start + Interval;
    }
}
