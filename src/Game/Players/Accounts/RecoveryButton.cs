namespace Pellorin.Players;

/// <summary>The button in the settings that opens the dialog with which the player returns to a city from another device.</summary>
public sealed class RecoveryButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => _popupManager.Add(PopupManager.PopupType.userPass,
        new Dictionary<string, object> { ["state"] = nameof(UserPassPopup.States.emailOrPhone), ["overlayEnabled"] = false });
}
