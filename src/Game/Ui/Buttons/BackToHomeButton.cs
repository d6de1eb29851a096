namespace Pellorin.Ui;

/// <summary>Brings the player from another player's city back to their own city when the button on the same object is clicked.</summary>
public sealed class BackToHomeButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => _gameManager.Reload(newSession: false);
}
