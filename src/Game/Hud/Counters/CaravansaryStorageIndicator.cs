namespace Pellorin.Hud;

/// <summary>Shows how full the warehouse is, on the screen of the caravansary.</summary>
public sealed class CaravansaryStorageIndicator : Indicator
{
    /// <summary>
    /// Shows the current content of the warehouse. Must be called when the screen opens, because the counter ignores changes while it is
    /// hidden.
    /// </summary>
    public void ForceUpdateLabel() => UpdateLabel(StorageText(_player.storage.sum * _player.resourceCountMultiplier));

    protected override void OnStarted() => ForceUpdateLabel();

    protected override void OnActivated() => _player.ResourceGUIUpdate += Player_ResourceGUIUpdate;

    protected override void OnDeactivated() => Player.instance?.ResourceGUIUpdate -= Player_ResourceGUIUpdate;

    void Player_ResourceGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args)
    {
        if (args.hasAnimation)
            PunchAnimation();
        ForceUpdateLabel();
    }
}
