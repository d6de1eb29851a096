namespace Pellorin.Hud;

/// <summary>Shows the player's rank by experience among all players.</summary>
/// <remarks>When the rank improves, the counter also shows for a moment by how much.</remarks>
public sealed class RankIndicator : Indicator
{
    readonly Label diffText = Kit.Caption(22);

    /// <summary>The icon that is visible while the player takes part in a tournament.</summary>
    readonly Picture lumbrinIndicator = Kit.Picture("twinkle");

    int lastRank;

    /// <param name="icon">The icon above the podium, which shows what the players are ranked by.</param>
    /// <param name="width">In design units.</param>
    public override SceneObject Build(string icon, float width)
    {
        var view = base.Build("podium", width);
        AddToIcon(icon);
        diffText.Color = GUIUtils.GetColor(GUIUtils.Colors.availabledGreen);
        view.Add(new Button(() => _navigator.Push(Navigator.ScreenType.allrankings)));
        view.Add(new SceneObject("Tournament", Box.At(0, 6, 30, 30, Anchor.TopRight), active: false) { lumbrinIndicator });
        view.Add(new SceneObject("Gained", Box.At(72, 0, 64, 40, Anchor.Right), active: false) { diffText });
        return view;
    }

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        lumbrinIndicator.SceneObject.Active = _scriptEngine.EvaluateFormula("is_player_in_lumbrin_event").AsInt == 1
            && _player.level >= _scriptEngine.EvaluateFormula("get_indicator_show_level", ("t", "LumbrinRankIndicator")).AsInt;
        lastRank = _player.rank;
        UpdateLabel(Kit.Number(lastRank));
        _player.RankChange += Player_RankChange;
    }

    void Player_RankChange(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        UpdateLabel(Kit.Number(args.newValue));
        CancelDelay(RankAnimation);
        Delay(RankAnimation, 1);
    }

    /// <summary>Shows for a moment by how many places the player's rank has improved.</summary>
    /// <remarks>A better rank is a lower number.</remarks>
    void RankAnimation()
    {
        var gained = lastRank - _player.rank;
        lastRank = _player.rank;
        if (gained <= 0)
            return;
        var label = diffText.SceneObject;
        diffText.Text = "+" + Kit.Number(gained);
        label.Active = true;
        App.Tweens.MoveAxis(label, 1, label.Transform.LocalPosition.Y + 5, 1, Ease.OutSine, onEnd: rankUpCompleteted);
    }

    void rankUpCompleteted()
    {
        diffText.SceneObject.Transform.LocalPosition -= new Vector3(0, 5, 0);
        diffText.SceneObject.Active = false;
    }
}
