namespace Pellorin.Hud;

/// <summary>The room taken in the warehouse, in the caravansary's screen.</summary>
public sealed class CaravansaryStorageIndicator : Indicator
{
    /// <summary>To be called when the screen opens.</summary>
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
