namespace Pellorin.Hud;

/// <summary>Shows the rank of the player whose city is being visited, with the icon of that player's league.</summary>
public sealed class VisitRankIndicator : Indicator
{
    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        iconImage.Sprite = Kit.Sprite(_player.currentLeague == 0 ? "cup" : $"league-{_player.currentLeague}-selected");
        UpdateLabel(Kit.Number(_player.loadedData.Rank));
    }
}
