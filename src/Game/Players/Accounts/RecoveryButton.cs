namespace Pellorin.Players;

/// <summary>Opens the way back into another city.</summary>
public sealed class RecoveryButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => _popupManager.Add(PopupManager.PopupType.userPass,
        new Dictionary<string, object> { ["state"] = nameof(UserPassPopup.States.emailOrPhone), ["overlayEnabled"] = false });
}
