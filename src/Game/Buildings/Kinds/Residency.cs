namespace Pellorin.Buildings;

/// <summary>A home, which adds people to the population of the city.</summary>
public sealed class Residency : Building
{
    public int population => GetVariable(nameof(population)).AsInt;

    /// <summary>The number of people that the latest construction or upgrade has added to this home.</summary>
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
