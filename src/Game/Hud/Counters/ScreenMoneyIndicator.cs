namespace Pellorin.Hud;

/// <summary>The money counter beside the title of a page, which replaces the usual money counter while the page covers it.</summary>
/// <remarks>It is updated only while the page is open.</remarks>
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
