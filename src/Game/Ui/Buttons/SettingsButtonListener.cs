namespace Pellorin.Ui;

/// <summary>Opens the settings; during the tutorial only at its very beginning.</summary>
public sealed class SettingsButtonListener : DravelObject
{
    static bool isLocked => TrainingManager.IsLocked
        && (_navigator.IsAnyScreenOpen() || _popupManager.openPopups.Exists(popup => popup.SceneObject.Active) || _player.xp > 0);

    protected override void OnStarted()
    {
        Get<Button>()!.Clicked += () =>
        {
            if (!isLocked)
                _navigator.Push(Navigator.ScreenType.settings);
        };
        _player.XpChange += Player_XpChange;
        BeLockedLikeOthers();
    }

    protected override void OnDestroyed() => Player.instance?.XpChange -= Player_XpChange;

    void Player_XpChange(Player sender, PlayerEvent.PlayerChangesArgs args) => BeLockedLikeOthers();

    /// <summary>The beginning is over: where a click does nothing, the button shows it.</summary>
    void BeLockedLikeOthers()
    {
        if (_player.xp > 0)
            SceneObject.Tag = "";
    }
}
