/*
 * Fills the label once the map has loaded, then rereads the population at each update event and
 * plays the punch animation only if the event asks for it.
 */
namespace Pellorin.Hud;

/// <summary>Shows how many people live in the player's city.</summary>
public sealed class PopulationIndicator : Indicator
{
    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        _player.PopulationGUIUpdate += Player_PopulationGUIUpdate;
        UpdateLabel(Kit.Number(_player.population));
    }

    void Player_PopulationGUIUpdate(Player sender, PlayerEvent.PlayerGUIUpdateArgs args)
    {
        UpdateLabel(Kit.Number(_player.population));
        if (args.hasAnimation)
            PunchAnimation();
    }
}
