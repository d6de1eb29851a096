/*
 * Turns the Selected and Move events of one building into sounds. OnStarted attaches the two
 * handlers and OnDestroyed detaches them, so the building must be set before the start. Each
 * handler picks a sound, and Play passes it to the sound manager.
 */
namespace Pellorin.Buildings;

/// <summary>Plays the sounds of a building when the player selects, lifts or moves it.</summary>
public sealed class BuildingAudioTrigger : DravelObject
{
    /// <summary>Whether the next movement of the building plays a sound. Only every second movement does.</summary>
    bool everyOtherMove = true;
    Vector3 lastPlace;

    public Building building { get; init; } = null!;

    protected override void OnStarted()
    {
        building.Selected += Building_SelectHandler;
        building.Move += Building_MoveHandler;
    }

    protected override void OnDestroyed()
    {
        building.Selected -= Building_SelectHandler;
        building.Move -= Building_MoveHandler;
    }

    void Building_MoveHandler(MapElement sender, BuildingEvent.MoveEventArgs args)
    {
        // Repeated events for the same position must not flip everyOtherMove: for new positions A,
        // A, B, C, the sound plays at A and C.
        if (args.position == lastPlace)
            return;
        lastPlace = args.position;
        if (everyOtherMove)
            Play("snap", stopOthers: false);
        everyOtherMove = !everyOtherMove;
    }

    void Building_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        // Tested before the state, so a long press on a building under construction plays
        // "placement", not "construction".
        if (args.isLong)
            Play("placement", stopOthers: true);
        else if (args.isSelected && building.state == Building.State.underConstruction)
            Play("construction", stopOthers: true);
        else if (args.isSelected && building.state == Building.State.normal && building.type != MapElement.Type.platform)
            Play(building.assetRules?.selectSFX, stopOthers: true);
    }

    static void Play(string? sound, bool stopOthers)
    {
        // Without rules or a selectSFX, selecting the building is silent.
        if (!string.IsNullOrEmpty(sound))
            _soundManager.Play(sound, ResourceManager.AudioType.mapElements, 0.8f, stopOthers, normalize: true);
    }
}
