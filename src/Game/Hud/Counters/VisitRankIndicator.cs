namespace Pellorin.Hud;

/// <summary>The league of the player who is visited. His place stands beside his name.</summary>
public sealed class VisitRankIndicator : Indicator
{
    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        var league = _player.currentLeague;
        SceneObject.Active &= league > 0;
        if (league == 0)
            return;
        iconImage.Sprite = Kit.Sprite($"league-{league}-selected");
        UpdateLabel(PersianFixer.ForLabel(_localization.GetString("league" + league), _localization.isRTL));
    }
}
