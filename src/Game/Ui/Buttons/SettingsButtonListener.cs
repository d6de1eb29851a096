namespace Pellorin.Ui;

/// <summary>Opens the settings screen when the button on the same object is clicked.</summary>
/// <remarks>
/// During the tutorial, the button works only until the player has gained experience, and only while no screen or popup is open.
/// </remarks>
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

    /// <summary>Lets the tutorial disable this button, like all other buttons, once the player has gained experience.</summary>
    void AllowTutorialToDisable()
    {
        if (_player.xp > 0)
            SceneObject.Tag = "";
    }
}
