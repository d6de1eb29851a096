namespace Pellorin.Buildings;

/// <summary>Shows the progress bar of a selected factory while the factory is under construction or produces an item.</summary>
/// <remarks>Only a factory with a single production slot, such as a field, has a progress bar for its production.</remarks>
public sealed class FactoryProgressbarFactory : BuildingProgressbarFactory
{
    SingleFactoryProgressbar? singleFactoryProgressbar;

    Factory2? factory => building as Factory2 is { maxQueues: 1 } single ? single : null;

    protected override void Building_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        if (args.isLong || AppController.MAP_VISIT)
            return;
        base.Building_SelectHandler(sender, args);
        if (!args.isSelected || building.state != Building.State.normal || factory is not { workingState: FactoryProduct.State.busy } busy)
            return;
        singleFactoryProgressbar = Take<SingleFactoryProgressbar>();
        singleFactoryProgressbar?.Init(busy);
    }

    protected override void RemoveProgressbar()
    {
        base.RemoveProgressbar();
        if (singleFactoryProgressbar.Alive() is { } bar && bar.IsOver(building))
            bar.SceneObject.Active = false;
    }
}
