namespace Pellorin.Hud;

/// <summary>Shows the player's money above the city. The number counts up or down to the new amount.</summary>
public sealed class MoneyIndicator : Indicator
{
    /// <summary>The amount that the counter currently shows.</summary>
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

    /// <summary>
    /// Shows the player's current money when the animation ends. The amount may have changed during the animation without an event.
    /// </summary>
    void SetMoneyAgain() => UpdateValue(_player.money);
}
