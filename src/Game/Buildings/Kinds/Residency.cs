namespace Pellorin.Buildings;

/// <summary>Where people live.</summary>
public sealed class Residency : Building
{
    /// <summary>How many.</summary>
    public int population => GetVariable(nameof(population)).AsInt;

    /// <summary>How many came with the present level.</summary>
    public int thisLevelAddedPopulation => GetVariable(nameof(thisLevelAddedPopulation)).AsInt;

    public int nextLevelAddedPopulation => GetVariable(nameof(nextLevelAddedPopulation)).AsInt;

    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect))
            return false;
        if (!holdSelect && state == State.normal)
            _navigator.Push(Navigator.ScreenType.residency, new(this, null));
        return true;
    }

    protected override void StateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        base.StateChangeHandler(sender, args);
        if (args is not { oldState: State.opening, newState: State.normal })
            return;
        GUIAnimator.AchieveOneByOne(Resource.Type.population, thisLevelAddedPopulation, Transform.Position, 1, 0.1f, is3D: true,
            hasDestination: true);
        _player.FirePopulationAchieveHappened(true);
        DeSelect();
    }
}
