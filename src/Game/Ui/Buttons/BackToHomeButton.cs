namespace Pellorin.Ui;

/// <summary>Takes the player back from another player's city when the button on the same object is clicked.</summary>
public sealed class BackToHomeButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => _gameManager.Reload(newSession: false);
}
