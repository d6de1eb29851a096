namespace Pellorin.Hud;

/// <summary>Shows the league of the player whose city is being visited.</summary>
/// <remarks>Hidden if that player is in no league. The rank of the player appears beside the player's name.</remarks>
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
