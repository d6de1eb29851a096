namespace Pellorin.Social;

/// <summary>A column by which the list of friends can be sorted.</summary>
public sealed class FriendMeasure(FriendMeasure.Category category, bool ascend, bool selected)
{
    public enum Category { xp, givers, order }

    public Category category { get; } = category;

    /// <summary>Whether the list of friends starts with the highest value of this column.</summary>
    public bool ascend { get; set; } = ascend;

    public bool selected { get; set; } = selected;
}
