namespace Pellorin.Store;

/// <summary>Shows an item from a reward or from a pack in the store: its image and its amount.</summary>
/// <remarks>During a sale, the additional amount is shown as well.</remarks>
public sealed class OutcomeItemRenderer : BaseItemRenderer
{
    const int Infinite = -1;

    readonly Picture icon = new() { PreservesAspect = true };
    readonly TextLocalization countText = new();
    readonly Label bonusText = Kit.Caption(22);

    public static SceneObject Build()
    {
        var row = new OutcomeItemRenderer();
        return new("Outcome", Box.Fill())
        {
            row,
            new SceneObject("Icon", Box.Fill(new(8, 8, 8, 40))) { row.icon },
            new SceneObject("Count", Box.Bottom(40)) { Kit.Caption(26), row.countText },
            new SceneObject("Bonus", Box.Top(30)) { row.bonusText },
        };
    }

    public override void SetData(object data)
    {
        var outcome = (Outcome)data;
        icon.Sprite = Kit.Sprite(outcome.product.name);
        bonusText.SceneObject.Active = outcome.bonus > 0 && outcome.count != Infinite;
        if (outcome.count == Infinite)
        {
            countText.SetText(true, "infinite", []);
            return;
        }
        var count = outcome.count * _player.GetResourceMultiplier(outcome.product.type);
        countText.SetText(false, Kit.Times(outcome.product.type, count));
        bonusText.Text = "+" + Kit.Number((int)(outcome.bonus * count));
    }
}
