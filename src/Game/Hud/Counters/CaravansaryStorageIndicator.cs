namespace Pellorin.Hud;

/// <summary>The counter on the screens of the caravansary and the trade center that shows how full the warehouse is.</summary>
public sealed class CaravansaryStorageIndicator : Indicator
{
    /// <summary>Updates the displayed number of items in the warehouse.</summary>
    /// <remarks>Must be called when the screen opens, because the counter ignores changes while it is hidden.</remarks>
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
