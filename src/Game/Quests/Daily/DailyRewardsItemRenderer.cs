namespace Pellorin.Quests;

/// <summary>A day in the calendar of daily rewards.</summary>
public sealed class DailyRewardsItemRenderer : BaseItemRenderer
{
    public const float Width = 146, Height = 152;

    static readonly Color todaysColor = Color.Parse("#ffd257");

    readonly Picture rewardImage = new() { PreservesAspect = true };
    readonly TextLocalization dayCountText = new();
    readonly Label rewardCountText = Kit.Caption(26);
    SceneObject collectedImage = null!, availableReward = null!, coverImage = null!;

    public static SceneObject Build()
    {
        var row = new DailyRewardsItemRenderer();
        return new("Day", Box.Fill())
        {
            row,
            Kit.Picture("card"),
            (row.availableReward = new("Available", Box.Fill()) { new Picture(Kit.Sprite("card")) { Color = todaysColor } }),
            new SceneObject("Day", Box.Top(34, 6)) { Kit.Caption(22), row.dayCountText },
            new SceneObject("Reward", Box.Fill(new(24, 38, 24, 38))) { row.rewardImage },
            new SceneObject("Count", Box.Bottom(34, 12)) { row.rewardCountText },
            (row.coverImage = new("Cover", Box.Fill()) { new Picture(Kit.Sprite("card")) { Color = Kit.Night.WithAlpha(0.35f) } }),
            (row.collectedImage = new("Collected", Box.At(-10, 0, 42, 42, Anchor.Right)) { Kit.Picture("chosen") }),
        };
    }

    /// <param name="data">A <see cref="DailyRewardsData"/>.</param>
    public override void SetData(object data)
    {
        var day = (DailyRewardsData)data;
        coverImage.Active = day.collected || !day.availabled;
        availableReward.Active = !coverImage.Active;
        collectedImage.Active = day.collected;
        dayCountText.SetText(true, "day", day.index + " ");
        foreach (var reward in day.rewards)
        {
            rewardImage.Sprite = Kit.Sprite(reward.name);
            rewardCountText.Text = Kit.Times(reward.count);
        }
        App.Tweens.Stop(rewardImage.SceneObject);
        rewardImage.SceneObject.Transform.LocalScale = Vector3.One;
        if (day.availabled)
            App.Tweens.PunchScale(rewardImage.SceneObject, new(1.2f, 1.2f, 0), 1, delay: 1);
    }
}
