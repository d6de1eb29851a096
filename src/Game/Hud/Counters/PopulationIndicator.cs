namespace Pellorin.Hud;

/// <summary>How many live in the city.</summary>
public sealed class PopulationIndicator : Indicator
{
    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        _player.PopulationGUIUpdate += Player_PopulationGUIUpdate;
        UpdateLabel(_player.population.ToString());
    }

    void Player_PopulationGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args)
    {
        UpdateLabel(_player.population.ToString());
        if (args.hasAnimation)
            PunchAnimation();
    }
}
