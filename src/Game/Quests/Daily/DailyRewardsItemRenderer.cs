/*
 * Builds a card once and then fills it from a DailyRewardsData. Build keeps the parts that change
 * in the renderer's fields, so SetData needs a renderer that Build created. SetData sets
 * visibility, color, size and animation anew on each call, so nothing of these remains from the
 * day shown before.
 */
namespace Pellorin.Quests;

/// <summary>A card for one day in the calendar of daily presents.</summary>
/// <remarks>
/// The current day glows, and all others are pale. The last day is golden, and its card is wider if there is space beside it.
/// </remarks>
public sealed class DailyRewardsItemRenderer : BaseItemRenderer
{
    public const float Width = 148, Height = 146, Spacing = 12;

    /// <summary>The background colors for days whose present is not collected yet, which alternate from day to day.</summary>
    static readonly Color[] coming = [.. new[] { "#d9f0ff", "#e2f7d8", "#ffe0ec", "#e9e0ff", "#ffebcb", "#d6f5f0" }.Select(Color.Parse)];

    readonly Picture paper = new(), rays = Kit.Picture("shine"), rewardImage = new() { PreservesAspect = true };
    readonly TextLocalization dayCountText = new();
    readonly Label rewardCountText = Kit.Caption(27);
    SceneObject card = null!, collectedImage = null!, availableReward = null!, coverImage = null!;

    public static SceneObject Build()
    {
        var row = new DailyRewardsItemRenderer();
        row.card = new("Card", Box.Fill())
        {
            (row.availableReward = new("Available", Box.Fill(-16)) { Kit.Picture("card-glow") }),
            new SceneObject("Paper", Box.Fill()) { row.paper },
            new SceneObject("Light", new Box { AnchorMin = Vector2.Zero, AnchorMax = Vector2.One, Size = new(-6), Clips = true })
            {
                new SceneObject("Rays", new Box()) { row.rays },
            },
            new SceneObject("Day", Box.Top(34, 7)) { Kit.Caption(22), row.dayCountText },
            new SceneObject("Reward", Box.Fill(new(20, 36, 20, 38))) { row.rewardImage },
            new SceneObject("Count", Box.Bottom(36, 11)) { row.rewardCountText },
            (row.coverImage = new("Cover", Box.Fill()) { new Picture(Kit.Sprite("card")) { Color = Kit.Paper.WithAlpha(0.62f) } }),
            (row.collectedImage = new("Collected", Box.At(7, 7, 44, 44, Anchor.TopRight)) { Kit.Picture("chosen") }),
        };
        return new("Day", Box.Fill()) { row, row.card };
    }

    /// <param name="data">A <see cref="DailyRewardsData"/>.</param>
    public override void SetData(object data)
    {
        // The glow follows availabled, which DailyRewardPopup sets for the player's current day
        // even while its present cannot be collected yet. The today and tomorrow flags have no
        // effect here.
        var day = (DailyRewardsData)data;
        (coverImage.Active, availableReward.Active, collectedImage.Active) = (!day.availabled, day.availabled, day.collected);
        // The last day shows its rays before it becomes available, but they turn only when it is
        // available.
        rays.SceneObject.Active = day.isLast || day.availabled;
        paper.Sprite = Kit.Sprite(day.isLast ? "card-golden" : "card");
        // White leaves the sprite's own colors unchanged. Other days take a color by remainder:
        // with six colors, day 1 gets the second one, and day 6 the first.
        paper.Color = day.isLast || day.collected ? Color.White : coming[day.index % coming.Length];
        // A wide card covers one more cell and the gap, 148 + 12 = 160 units. Moving it by half of
        // that, 80, keeps its left edge in place. For other cards both values are 0, which undoes
        // an earlier widening.
        var more = day.isWide ? Width + Spacing : 0;
        (card.Box.Size, card.Box.AnchoredPosition) = (new(more, 0), new(more / 2, 0));
        rays.SceneObject.Box.Size = new(day.isWide ? 300 : 180);

        dayCountText.SetText(true, "day", day.index + " ");
        // The card has room for one reward, so each pass overwrites the one before, and the last
        // reward of the day stays visible.
        foreach (var reward in day.rewards)
        {
            rewardImage.Sprite = Kit.Sprite(reward.name);
            rewardCountText.Text = Kit.Times(reward.count);
        }
        // A stopped animation can leave a part at an intermediate scale, so the scale is reset
        // before new animations start.
        foreach (var part in new[] { rewardImage.SceneObject, availableReward, rays.SceneObject })
        {
            App.Tweens.Stop(part);
            part.Transform.LocalScale = Vector3.One;
        }
        // The glow and the rays below loop without end, so they start only on the available card,
        // and the stops above end them when the card is filled again.
        if (!day.availabled)
            return;
        App.Tweens.PunchScale(rewardImage.SceneObject, new(1.2f, 1.2f, 0), 1, delay: 1);
        App.Tweens.Scale(availableReward, new(1.04f, 1.04f, 1), 0.8f, Ease.InOutSine, loop: Loop.PingPong);
        App.Tweens.Rotate(rays.SceneObject, 360, 16, Ease.Linear, loop: Loop.Restart);
    }
}
