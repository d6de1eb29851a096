namespace Pellorin.Quests;

/// <summary>Displays a reward: the icon of an item, and its amount.</summary>
public sealed class RewardItemRenderer : BaseItemRenderer
{
    const float Size = 54;

    readonly ItemAmount item = new();

    public static SceneObject Build()
    {
        var row = new RewardItemRenderer();
        return new("Reward", Box.Fill()) { row, Kit.Item(row.item, Size) };
    }

    /// <summary>Creates a view that displays the rewards in a list side by side.</summary>
    public static SceneObject BuildList(ListUI list) =>
        new("Rewards", Box.Top(Size)) { new Grid(Size + 12, Size) { Spacing = new(6), Align = Anchor.Top }, list };

    public override void SetData(object data)
    {
        var reward = (Requirement)data;
        item.Set(reward.name, reward.count);
    }
}
