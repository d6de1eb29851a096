namespace Pellorin.Quests;

/// <summary>One day in the calendar of daily rewards.</summary>
/// <param name="index">The day.</param>
/// <param name="rewards">A map of the rules.</param>
public sealed class DailyRewardsData(int index, Variant rewards)
{
    public int index { get; } = index;
    public Requirements rewards { get; } = new(rewards.AsMap!);

    public bool availabled { get; set; }
    public bool collected { get; set; }
    public bool today { get; set; }
    public bool tomorrow { get; set; }

    /// <summary>The best present.</summary>
    public bool isLast { get; set; }

    /// <summary>It takes the place that is left in its line, too.</summary>
    public bool isWide { get; set; }
}
