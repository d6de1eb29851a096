namespace Pellorin.Players;

/// <summary>The button in the settings that opens a dialog for returning to a city that the player has built on another device.</summary>
public sealed class RecoveryButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => _popupManager.Add(PopupManager.PopupType.userPass,
        new Dictionary<string, object> { ["state"] = nameof(UserPassPopup.States.emailOrPhone), ["overlayEnabled"] = false });
}
