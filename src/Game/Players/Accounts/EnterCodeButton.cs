namespace Pellorin.Players;

/// <summary>Takes the code of a friend's invitation, once. Then its setting is gone.</summary>
public sealed class EnterCodeButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () =>
        ((BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.insertInvitation)).OnAccept += (_, _) => HideOnceUsed();

    protected override void OnActivated() => HideOnceUsed();

    void HideOnceUsed() => SceneObject.Parent!.Active = !_player.usedInvitationCode;
}
