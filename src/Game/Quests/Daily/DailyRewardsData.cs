namespace Pellorin.Quests;

/// <summary>A day in the calendar of daily presents.</summary>
/// <param name="index">The number of the day, from 1.</param>
/// <param name="rewards">The rewards of the day, as a map from the game rules.</param>
public sealed class DailyRewardsData(int index, Variant rewards)
{
    public int index { get; } = index;
    public Requirements rewards { get; } = new(rewards.AsMap!);

    public bool availabled { get; set; }
    public bool collected { get; set; }
    public bool today { get; set; }
    public bool tomorrow { get; set; }

    /// <summary>Whether this is the last day of the calendar, which has the best present.</summary>
    public bool isLast { get; set; }

    /// <summary>Whether the card of this day is twice as wide, because the space beside it would otherwise be empty.</summary>
    public bool isWide { get; set; }
}
