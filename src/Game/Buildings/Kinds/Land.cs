namespace Pellorin.Buildings;

/// <summary>A square of the ground, built or still to be bought. Once it is opened a new platform takes its place.</summary>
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
