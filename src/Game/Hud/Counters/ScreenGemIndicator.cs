namespace Pellorin.Hud;

/// <summary>The gem counter beside the title of a page, which replaces the usual gem counter while the page covers it.</summary>
/// <remarks>It is updated only while the page is open.</remarks>
public sealed class ScreenGemIndicator : GemCounter
{
    protected override SceneObject BuildSale(float width) => new("Sale", Box.At(-24, 18, 50, 50, Anchor.Left))
    {
        Kit.Picture("sale"),
        new SceneObject("Percentage", Box.Fill(new(5, 10, 5, 10))) { Kit.Caption(16), bonusPercentageText },
    };

    protected override void OnActivated()
    {
        Follow();
        CheckSale().LogFailure(this);
    }

    protected override void OnDeactivated() => Unfollow();

    protected override void OnButtonClick()
    {
        if (HasStore)
            _navigator.Push(Navigator.ScreenType.purchase);
    }
}
