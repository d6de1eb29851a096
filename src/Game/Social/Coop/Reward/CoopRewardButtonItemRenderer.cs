namespace Pellorin.Social;

/// <summary>A button with one of the rewards that the player can choose from a chest of the ship race.</summary>
public sealed class CoopRewardButtonItemRenderer : BaseItemRenderer
{
    public const float Width = 148, Height = 150;

    readonly TextLocalization count = new();
    readonly CanvasGroup all = new();
    readonly SceneObject resourceGrid = new("Resources", Box.Fill(new(18, 14, 18, 62))) { new Row { Spacing = 4, Align = Anchor.Center } };
    Requirements requirements = [];

    public static SceneObject Build()
    {
        var row = new CoopRewardButtonItemRenderer();
        return new("Option", Box.Fill())
        {
            row, row.all, Kit.Picture("button-blue"), new Button(), // The button only shows that it is pressed. The list handles the click.
            row.resourceGrid,
            new SceneObject("Count", Box.Bottom(50, 10)) { Kit.Caption(28), row.count },
        };
    }

    public Requirements GetRequirement() => requirements;

    public override void SetData(object data)
    {
        requirements = (Requirements)data;
        App.Tweens.Stop(SceneObject);
        foreach (var icon in resourceGrid.Children.ToList())
            icon.Destroy();
        foreach (var requirement in requirements)
            resourceGrid.Add(new SceneObject("reource", Box.Fill())
            {
                new Picture(Kit.Sprite(requirement.name)) { PreservesAspect = true },
            });
        var first = requirements[0];
        count.SetText(false, Kit.Number(first.count * _player.GetResourceMultiplier(first)));
        all.Alpha = 0;
        App.Tweens.Value(SceneObject, 0, 1, alpha => all.Alpha = alpha, 1.5f, Ease.OutSine);
    }
}
