namespace Pellorin.Hud;

/// <summary>Shows either the counters for the player's own city or those for a visited city, when the city has loaded.</summary>
public sealed class MapVisitUISetter(SceneObject hideOnMapVisit, SceneObject showOnMapVisit) : LoadingStateHandler
{
    protected override Task OnMapLoaded()
    {
        showOnMapVisit.Active = AppController.MAP_VISIT;
        hideOnMapVisit.Active = !AppController.MAP_VISIT;
        return base.OnMapLoaded();
    }
}
