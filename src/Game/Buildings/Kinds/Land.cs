namespace Pellorin.Buildings;

/// <summary>A square of land in the city, which is either for sale or ready to build on.</summary>
/// <remarks>Once the player opens bought land, a new platform, on which the player can build, replaces it.</remarks>
public abstract class Land : Building
{
    public override bool DestroyBuilding()
    {
        Select(false);
        var isDestroyed = base.DestroyBuilding();
        _player.UpdateResourceGUI(false);
        _player.UpdateMoneyGUI(true);
        return isDestroyed;
    }

    protected override void StateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        base.StateChangeHandler(sender, args);
        if (args is not { oldState: State.opening, newState: State.normal })
            return;
        DestroyBuilding();
        _sceneManager.SetPlatforms();
    }
}
