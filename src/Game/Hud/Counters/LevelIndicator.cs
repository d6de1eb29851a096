namespace Pellorin.Hud;

/// <summary>The player's level in a star, and how far it is to the next one.</summary>
public sealed class LevelIndicator : Indicator
{
    /// <summary>From here on the steps are too small to watch.</summary>
    const int firstLevelWithoutAnimation = 10;

    /// <summary>It is never shorter than its round end.</summary>
    readonly SceneObject xpProgressbar = new("Fill", Box.Fill(new(0, 0, -26, 0))) { Kit.Picture("bar-fill") };

    /// <summary>Leads to what the next level brings, and at the last one nowhere.</summary>
    readonly Button button = new() { DisabledColor = Color.White };

    /// <summary>What the bar shows, and the experience with which the level begins and ends.</summary>
    float latestXP, minXp, maxXp;

    Tween? filling;

    /// <summary>The bar has come to rest.</summary>
    public event Action? ProgressFinish;

    public override SceneObject Build(string icon, float width)
    {
        iconImage.Sprite = Kit.Sprite(icon);
        indicatorText.FontSize = 26;
        iconImage.CatchesTouches = true; // the star stands out of the plate
        return new(nameof(LevelIndicator), new Box(width, 46))
        {
            this,
            button, new ButtonListener { popupType = PopupManager.PopupType.nextLevelInfo },
            Kit.Picture("counter"),
            new SceneObject("Bar", Box.Fill(new(34, 12, 36, 14))) { xpProgressbar },
            new SceneObject("Icon", Box.At(-9, 1, 68, 68, Anchor.Left)) { iconImage },
            new SceneObject("Value", Box.At(-9, -1, 68, 40, Anchor.Left)) { indicatorText },
        };
    }

    protected override Task OnMapLoaded()
    {
        _player.XpGUIUpdate += Player_XpGUIUpdate;
        _trainingManager.OnLevelupEnds += UpdateXP; // it may have waited for the end of a sweep, and brings no experience itself
        UpdateXP();
        return Task.CompletedTask;
    }

    void UpdateXP()
    {
        (minXp, maxXp) = (_player.minXp, _player.maxXp);
        if (_scriptEngine.GetMaxXpByLevel(_player.level + 1) <= _player.maxXp)
            button.Interactable = false;
        UpdateLabel(Kit.Number(_player.level));
        SetXP(_player.xp);
    }

    void SetXP(float value)
    {
        latestXP = value;
        xpProgressbar.Box.AnchorMax = new(Math.Clamp((latestXP - minXp) / Math.Max(1, maxXp - minXp), 0, 1), 1);
    }

    void Player_XpGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args)
    {
        if (args.hasAnimation)
            PunchAnimation();
        Delay(AnimateXPBar, 0.5f);
    }

    void AnimateXPBar()
    {
        filling?.Stop();
        if (_player.level >= firstLevelWithoutAnimation)
            ProgressAnimFinished();
        else
            filling = App.Tweens.Value(SceneObject, latestXP, _player.xp, SetXP, 1.5f, Ease.InOutExpo, onEnd: ProgressAnimFinished);
    }

    void ProgressAnimFinished()
    {
        UpdateXP();
        ProgressFinish.Raise(handler => handler());
    }
}
