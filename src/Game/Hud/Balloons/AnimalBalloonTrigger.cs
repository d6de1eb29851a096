namespace Pellorin.Hud;

/// <summary>Shows a balloon above an animal home with the products that the player can collect there.</summary>
/// <remarks>A visible balloon does not move again when the player selects the home.</remarks>
public sealed class AnimalBalloonTrigger(MapElement owner) : FactoryBalloonTrigger(owner)
{
    protected override void Factory_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        if (!args.isSelected && balloonRenderer is not { SceneObject.Active: true })
            base.Factory_SelectHandler(sender, args);
    }
}
