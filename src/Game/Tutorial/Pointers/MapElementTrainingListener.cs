namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a map element that is not a building, such as a ship. Nothing in the game uses it.</summary>
public sealed class MapElementTrainingListener : ContainedKeyListener
{
    public required MapElement mapElement { get; init; }

    protected override void OnActivated() => mapElement.Selected += MapElement_SelectedHandler;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mapElement.Selected -= MapElement_SelectedHandler;
    }

    protected override void ShowArrow()
    {
        buttons.DisableAllButtons();
        base.ShowArrow();
    }

    void MapElement_SelectedHandler(MapElement sender, BuildingEvent.SelectEventArgs args) => OnStepFinished();
}
