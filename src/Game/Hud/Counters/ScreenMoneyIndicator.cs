namespace Pellorin.Hud;

/// <summary>
/// Shows the player's money, on a page that covers the money counter above the city. It is updated only while the page is open.
/// </summary>
public sealed class ScreenMoneyIndicator : Indicator
{
    int lastMoney;

    protected override void OnActivated()
    {
        _player.MoneyGUIUpdate += Player_MoneyGUIUpdate;
        Show();
    }

    protected override void OnDeactivated() => Player.instance?.MoneyGUIUpdate -= Player_MoneyGUIUpdate;

    void Player_MoneyGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args)
    {
        if (lastMoney == _player.money)
            return;
        if (args.hasAnimation)
            PunchAnimation();
        Show();
    }

    void Show()
    {
        lastMoney = _player.money;
        UpdateLabel(Kit.Number(lastMoney));
    }
}
