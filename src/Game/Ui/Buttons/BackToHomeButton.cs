namespace Pellorin.Ui;

/// <summary>Leads from another player's city back to the own one.</summary>
public sealed class BackToHomeButton : DravelObject
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => _gameManager.Reload(newSession: false);
}
