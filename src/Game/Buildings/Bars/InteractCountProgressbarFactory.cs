namespace Pellorin.Buildings;

/// <summary>
/// Shows how close an animal is to its next level when the player collects its product or selects the animal while it is idle.
/// </summary>
/// <remarks>
/// Shows nothing if the collection has brought the animal to a new level. At player level 1, selecting the animal shows nothing either.
/// </remarks>
public sealed class InteractCountProgressbarFactory : DravelObject
{
    SceneObject? interactCountProgressbar;

    /// <summary>The animal whose progress to its next level is shown.</summary>
    /// <remarks>Nothing is shown for a factory that is not an animal, such as a field.</remarks>
    public Factory2 building { get; init; } = null!;

    protected override void OnStarted()
    {
        if (building.assetRules is not { isAnimal: true })
            return;
        building.WorkingStateChange += Factory_WorkingStateChangeHandler;
        building.Selected += Building_SelectHandler;
    }

    protected override void OnDestroyed()
    {
        building.WorkingStateChange -= Factory_WorkingStateChangeHandler;
        building.Selected -= Building_SelectHandler;
    }

    void Factory_WorkingStateChangeHandler(Factory2 sender, FactoryEvent.FactoryStateArgs args)
    {
        if (args is { oldState: FactoryProduct.State.ready, newState: FactoryProduct.State.wait }
            && !building.CheckIfAtInteractCountCheckpoint())
            ShowInteractProgress();
    }

    void Building_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        if (args is { isSelected: true, isLong: false }
            && building is { state: Building.State.normal, workingState: FactoryProduct.State.wait }
            && _player.level != 1 && interactCountProgressbar.Alive() == null)
            ShowInteractProgress();
    }

    void ShowInteractProgress() => interactCountProgressbar = InteractCountProgressbar.Show(building);
}
