namespace Pellorin.Hud;

/// <summary>Shows the player's level in a star, and a bar with the progress towards the next level.</summary>
public sealed class LevelIndicator : Indicator
{
    /// <summary>The lowest player level at which the experience bar changes without an animation.</summary>
    /// <remarks>From this level on, the steps are too small to notice.</remarks>
    const int firstLevelWithoutAnimation = 10;

    /// <summary>The filled part of the experience bar.</summary>
    /// <remarks>It is always at least as long as its round end.</remarks>
    readonly SceneObject xpProgressbar = new("Fill", Box.Fill(new(0, 0, -26, 0))) { Kit.Picture("bar-fill") };

    /// <summary>The button that shows what the player gets at the next level.</summary>
    /// <remarks>It is disabled when the player has reached the last level.</remarks>
    readonly Button button = new() { DisabledColor = Color.White };

    /// <summary>The player's experience that the bar currently shows.</summary>
    float latestXP;

    /// <summary>The experience at which the player's current level starts.</summary>
    float minXp;

    /// <summary>The experience at which the player's current level ends.</summary>
    float maxXp;

    Tween? filling;

    /// <summary>Raised when the experience bar has reached its new value.</summary>
    public event Action? ProgressFinish;

    public override SceneObject Build(string icon, float width)
    {
        iconImage.Sprite = Kit.Sprite(icon);
        indicatorText.FontSize = 26;
        iconImage.CatchesTouches = true; // The star is larger than the plate, so it must catch touches itself.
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
        // Update the bar when the celebration of a new level ends, because no change of experience follows that would update it.
        _trainingManager.OnLevelupEnds += UpdateXP;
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
