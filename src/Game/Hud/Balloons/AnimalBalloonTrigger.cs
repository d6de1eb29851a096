namespace Pellorin.Hud;

/// <summary>An animal's balloon does not hop again when the animal is touched.</summary>
public sealed class AnimalBalloonTrigger(MapElement owner) : FactoryBalloonTrigger(owner)
{
    protected override void Factory_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        if (!args.isSelected && balloonRenderer is not { SceneObject.Active: true })
            base.Factory_SelectHandler(sender, args);
    }
}
