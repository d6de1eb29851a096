namespace Pellorin.Hud;

/// <summary>The money. It counts up and down to its new value.</summary>
public sealed class MoneyIndicator : Indicator
{
    /// <summary>What the label shows now.</summary>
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

    /// <summary>More may have come or gone meanwhile without a word.</summary>
    void SetMoneyAgain() => UpdateValue(_player.money);
}
