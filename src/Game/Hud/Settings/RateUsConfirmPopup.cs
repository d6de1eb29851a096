namespace Pellorin.Hud;

/// <summary>A popup that asks the player to rate the game.</summary>
/// <remarks>The button to close the popup appears only after a short time.</remarks>
public sealed class RateUsConfirmPopup : SimpleConfirmPopup
{
    readonly FadeInButton closeButton = new();

    public static SceneObject Build()
    {
        var popup = new RateUsConfirmPopup();
        var view = Build(popup, Kit.Icon("star", 110));
        var cross = PopupFrame.CloseButton(new(popup.Close));
        cross.Add(popup.closeButton);
        popup.content!.Add(cross);
        return view;
    }

    public override void Open(object? data)
    {
        base.Open(data);
        closeButton.ShowAfterDelay(data);
    }
}
