namespace Pellorin.Players;

/// <summary>Takes the code of a friend's invitation.</summary>
public sealed class EnterCodeButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => _popupManager.Add(PopupManager.PopupType.insertInvitation);
}
