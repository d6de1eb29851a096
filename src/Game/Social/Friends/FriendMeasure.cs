namespace Pellorin.Social;

/// <summary>A column by which friends can be put in order.</summary>
public sealed class FriendMeasure(FriendMeasure.Category category, bool ascend, bool selected)
{
    public enum Category { xp, givers, order }

    public Category category { get; } = category;

    /// <summary>The highest first.</summary>
    public bool ascend { get; set; } = ascend;

    public bool selected { get; set; } = selected;
}
