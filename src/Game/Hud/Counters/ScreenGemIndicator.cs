using Pellorin.Engine;
using Pellorin.Ui;

namespace Pellorin.Hud;

/// <summary>The gems, in a screen that covers the others.</summary>
public sealed class ScreenGemIndicator : GemCounter
{
    /// <summary>To be called when the screen opens.</summary>
    public void RefreshOnOpen()
    {
        ClearOnClose(); // some screens open again without having closed
        Follow();
        CheckSale().LogFailure(this);
    }

    public void ClearOnClose() => Unfollow();

    protected override void OnButtonClick()
    {
        if (HasStore)
            _navigator.Push(Navigator.ScreenType.purchase);
    }
}
