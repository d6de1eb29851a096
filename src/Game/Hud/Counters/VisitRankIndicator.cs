namespace Pellorin.Hud;

/// <summary>The place and the league of the player who is visited.</summary>
public sealed class VisitRankIndicator : Indicator
{
    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        iconImage.Sprite = Kit.Sprite(_player.currentLeague == 0 ? "cup" : $"league-{_player.currentLeague}-selected");
        UpdateLabel(Kit.Number(_player.rank));
    }
}
