namespace Pellorin.Hud;

/// <summary>Some of what stands around the city is for one's own, some for those that one visits.</summary>
public sealed class MapVisitUISetter(SceneObject hideOnMapVisit, SceneObject showOnMapVisit) : LoadingStateHandler
{
    protected override Task OnMapLoaded()
    {
        showOnMapVisit.Active = AppController.MAP_VISIT;
        hideOnMapVisit.Active = !AppController.MAP_VISIT;
        return base.OnMapLoaded();
    }
}
