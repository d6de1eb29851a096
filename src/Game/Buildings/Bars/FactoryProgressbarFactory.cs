namespace Pellorin.Buildings;

/// <summary>
/// Shows progress bars above a factory. A factory with a single production slot, such as a field, also has a bar while it produces an item.
/// </summary>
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
