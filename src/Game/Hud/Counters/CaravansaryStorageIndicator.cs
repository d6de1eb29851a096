namespace Pellorin.Hud;

/// <summary>The warehouse counter on a page that covers the city's own one: it shows how full the warehouse is.</summary>
/// <remarks>It is updated only while the page is open.</remarks>
public sealed class CaravansaryStorageIndicator : Indicator
{
    /// <summary>Updates the displayed number of items in the warehouse.</summary>
    public void ForceUpdateLabel() => UpdateLabel(StorageText(_player.storage.sum * _player.resourceCountMultiplier));

    protected override void OnActivated()
    {
        _player.ResourceGUIUpdate += Player_ResourceGUIUpdate;
        ForceUpdateLabel();
    }

    protected override void OnDeactivated() => Player.instance?.ResourceGUIUpdate -= Player_ResourceGUIUpdate;

    void Player_ResourceGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args)
    {
        if (args.hasAnimation)
            PunchAnimation();
        ForceUpdateLabel();
    }
}
