/*
 * Shows a reward's icon and running count, and keeps the reward so that LevelupPopup can read it
 * when the icons fly to the counters.
 */
namespace Pellorin.Quests;

/// <summary>Displays a reward for reaching a new level, with an amount that counts up from 0.</summary>
public sealed class LevelupRewardItemRenderer : BaseItemRenderer
{
    readonly Picture icon = new() { PreservesAspect = true };
    readonly Label label = Kit.Caption(30);

    public Requirement? reward { get; private set; }

    public static SceneObject Build()
    {
        var row = new LevelupRewardItemRenderer { label = { Anchor = Anchor.Left } };
        return new("Reward", Box.Fill())
        {
            row,
            new SceneObject("Icon", Box.At(0, 0, 54, 54, Anchor.Left)) { row.icon },
            new SceneObject("Count", Box.Fill(new(58, 0, 0, 0))) { row.label },
        };
    }

    public override void SetData(object data)
    {
        reward = (Requirement)data;
        icon.Sprite = Kit.Sprite(reward.name);
        // Without this, a count still running for an earlier reward would keep writing to the same
        // label.
        App.Tweens.Stop(SceneObject);
        App.Tweens.Value(SceneObject, 0, reward.count, UpdateValue, 1.5f);
    }

    /// <summary>
    /// The cast drops the fraction, so 12.9 shows as 12.
    /// </summary>
    void UpdateValue(float newValue) => label.Text = Kit.Number((int)newValue);
}
