using Pellorin.Players;

namespace Pellorin.Hud;

/// <summary>The money, in a screen that covers the other counter.</summary>
public sealed class ScreenMoneyIndicator : Indicator
{
    int lastMoney;

    /// <summary>To be called when the screen opens.</summary>
    public void RefreshOnOpen()
    {
        ClearOnClose(); // some screens open again without having closed
        _player.MoneyGUIUpdate += Player_MoneyGUIUpdate;
        Show();
    }

    public void ClearOnClose() => _player.MoneyGUIUpdate -= Player_MoneyGUIUpdate;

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
        UpdateLabel(lastMoney.ToString());
    }
}
