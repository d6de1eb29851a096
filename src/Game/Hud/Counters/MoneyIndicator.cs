namespace Pellorin.Hud;

/// <summary>The counter at the top of the window that shows the player's money.</summary>
/// <remarks>When the amount changes, the number counts up or down to the new amount.</remarks>
public sealed class MoneyIndicator : Indicator
{
    /// <summary>The amount of money that the counter currently shows.</summary>
    int lastMoney;

    Tween? countUp;

    protected override Task OnMapLoaded()
    {
        _player.MoneyGUIUpdate += Player_MoneyGUIUpdate;
        UpdateValue(_player.money);
        return Task.CompletedTask;
    }

    void Player_MoneyGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args)
    {
        var (from, to) = (lastMoney, _player.money);
        if (from == to)
            return;
        if (args.hasAnimation)
            PunchAnimation();
        if (from < to)
            _soundManager.Play("coin", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
        countUp?.Stop();
        countUp = App.Tweens.Value(SceneObject, 0, 1, share => UpdateValue(from + (int)((to - (double)from) * share)),
            Math.Clamp((to - from) / 20, 0.5f, 1), onEnd: SetMoneyAgain);
    }

    void UpdateValue(int newValue)
    {
        lastMoney = newValue;
        UpdateLabel(Kit.Number(newValue));
    }

    /// <summary>Shows the player's exact current money when the counting animation has ended.</summary>
    /// <remarks>The amount may have changed during the animation without an event.</remarks>
    void SetMoneyAgain() => UpdateValue(_player.money);
}
