namespace Pellorin.Hud;

/// <summary>Shows the player's rank in the tournaments.</summary>
/// <remarks>When the rank improves, the counter also shows for a moment by how much.</remarks>
public sealed class LumbrinRankIndicator : Indicator
{
    const float Rise = 5;

    readonly Label diffText = Kit.Caption(24);
    SceneObject diff = null!;

    /// <summary>The player's previous rank in the tournaments, or 0 if the server has not sent a rank yet.</summary>
    int lastRank;

    /// <summary>The player's latest rank in the tournaments.</summary>
    /// <remarks>0 until the server has sent a second rank, because the first one is stored only in <see cref="lastRank"/>.</remarks>
    int newRank;

    /// <param name="icon">The icon above the podium, which shows what the players are ranked by.</param>
    /// <param name="width">In design units.</param>
    public override SceneObject Build(string icon, float width)
    {
        var view = base.Build("podium", width);
        AddToIcon(icon);
        view.Add(new Button(() => _navigator.Push(Navigator.ScreenType.allrankings, new(null, new() { ["selectedTab"] = "lumbrin" }))));
        view.Add(new SceneObject("Gain", Box.At(72, 0, 64, 40, Anchor.Right))
        {
            (diff = new("Text", Box.Fill(), active: false) { diffText }),
        });
        return view;
    }

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        _player.RankChange += Player_RankChangeHandler;
        UpdateLabel("");
        UpdateRank();
    }

    static bool IsPlayerInEvent() => _scriptEngine.EvaluateFormula("is_player_in_lumbrin_event").AsInt == 1;

    void UpdateRank()
    {
        if (IsPlayerInEvent())
            SendRequestWrapper.Send(_appController.baseURL + "player/leaderboardRank",
                Toolbox.ConvertDicToKeyValueString(new() { ["board"] = "lumbrin" }),
                UpdateRank_RequestCallback, UpdateRank_RequestCallback, Request.RequestType.POST, reloadOnServerFailure: true);
    }

    void UpdateRank_RequestCallback(NetworkResult result)
    {
        if (IsDestroyed)
            return;
        if (result.status != NetworkResult.NetworkResultStatus.Ok)
        {
            Qeltlogger.LogError(result.status.ToString());
            return;
        }
        var text = System.Text.Encoding.UTF8.GetString(result.data ?? []);
        if (!int.TryParse(text, out var rank))
        {
            Qeltlogger.LogError($"Invalid rank value '{text}'");
            return;
        }
        UpdateLabel(Kit.Number(rank) + " ");
        if (lastRank == 0)
            lastRank = rank;
        else
        {
            newRank = rank;
            CancelDelay(RankAnimation);
            Delay(RankAnimation, 1);
        }
    }

    void RankAnimation()
    {
        App.Tweens.Stop(iconImage.SceneObject);
        iconImage.SceneObject.Transform.LocalScale = Vector3.One;
        if (newRank < lastRank)
        {
            diff.Active = true;
            diffText.Text = "+" + Kit.Number(lastRank - newRank);
            App.Tweens.MoveAxis(diff, 1, diff.Transform.LocalPosition.Y + Rise, 1, Ease.OutSine, onEnd: rankUpCompleteted);
        }
        lastRank = newRank;
    }

    void rankUpCompleteted()
    {
        diff.Transform.LocalPosition -= new Vector3(0, Rise, 0);
        diff.Active = false;
    }

    void Player_RankChangeHandler(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        CancelDelay(RankAnimation);
        SceneObject.Active = IsPlayerInEvent()
            && _player.level >= _scriptEngine.EvaluateFormula("get_indicator_show_level", ("t", GetType().Name)).AsInt;
        UpdateRank();
    }
}
