namespace Pellorin.Hud;

/// <summary>The gems, in a screen that covers the other counter. It follows them while the screen is open.</summary>
public sealed class ScreenGemIndicator : GemCounter
{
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
