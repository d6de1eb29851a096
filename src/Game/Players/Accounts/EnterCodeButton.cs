namespace Pellorin.Players;

/// <summary>The button with which a new player enters the invitation code of a friend.</summary>
/// <remarks>The button disappears once the player has used a code.</remarks>
public sealed class EnterCodeButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () =>
        ((BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.insertInvitation)).OnAccept += (_, _) => HideOnceUsed();

    protected override void OnActivated() => HideOnceUsed();

    void HideOnceUsed() => SceneObject.Parent!.Active = !_player.usedInvitationCode;
}
