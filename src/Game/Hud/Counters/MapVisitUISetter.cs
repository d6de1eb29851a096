namespace Pellorin.Hud;

/// <summary>
/// Shows the counters and buttons for the player's own city or those for a visited city, depending on which city has loaded.
/// </summary>
public sealed class MapVisitUISetter(SceneObject hideOnMapVisit, SceneObject showOnMapVisit) : LoadingStateHandler
{
    protected override Task OnMapLoaded()
    {
        showOnMapVisit.Active = AppController.MAP_VISIT;
        hideOnMapVisit.Active = !AppController.MAP_VISIT;
        return base.OnMapLoaded();
    }
}
