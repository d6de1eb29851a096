namespace Pellorin.Players;

/// <summary>The button in the settings with which the player enters the invitation code of a friend.</summary>
public sealed class EnterCodeButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => _popupManager.Add(PopupManager.PopupType.insertInvitation);
}
