namespace Pellorin.Ui;

/// <summary>
/// Opens the settings screen when the button on the same object is clicked. During the tutorial, this works only at the very beginning.
/// </summary>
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
        AllowTutorialToDisable();
    }

    protected override void OnDestroyed() => Player.instance?.XpChange -= Player_XpChange;

    void Player_XpChange(Player sender, PlayerEvent.PlayerChangesArgs args) => AllowTutorialToDisable();

    /// <summary>Allows the tutorial to disable this button like all others, as soon as the player has gained experience points.</summary>
    void AllowTutorialToDisable()
    {
        if (_player.xp > 0)
            SceneObject.Tag = "";
    }
}
