namespace Pellorin.Buildings;

/// <summary>
/// A square of land, either ready to build on or still for sale. Once the player opens bought land, a new platform replaces it.
/// </summary>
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
