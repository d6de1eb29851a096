namespace Pellorin.Ui;

/// <summary>Opens the settings; during the tutorial only at its very beginning.</summary>
public sealed class SettingsButtonListener : DravelObject
{
    static bool isLocked => TrainingManager.IsLocked
        && (_navigator.IsAnyScreenOpen() || _popupManager.openPopups.Exists(popup => popup.SceneObject.Active) || _player.xp > 0);

    protected override void OnStarted() => Get<Button>()!.Clicked += () =>
    {
        if (!isLocked)
            _navigator.Push(Navigator.ScreenType.settings);
    };
}
