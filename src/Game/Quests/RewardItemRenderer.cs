namespace Pellorin.Quests;

/// <summary>What the player gets: an item and how many of it.</summary>
public sealed class RewardItemRenderer : BaseItemRenderer
{
    const float Size = 54;

    readonly ItemAmount item = new();

    public static SceneObject Build()
    {
        var row = new RewardItemRenderer();
        return new("Reward", Box.Fill()) { row, Kit.Item(row.item, Size) };
    }

    /// <summary>The rewards side by side, in the middle of a line.</summary>
    public static SceneObject BuildList(ListUI list) =>
        new("Rewards", Box.Top(Size)) { new Grid(Size + 12, Size) { Spacing = new(6), Align = Anchor.Top }, list };

    public override void SetData(object data)
    {
        var reward = (Requirement)data;
        item.Set(reward.name, reward.count);
    }
}
