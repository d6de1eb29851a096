namespace Pellorin.Buildings;

/// <summary>The tribe's house.</summary>
public sealed class TribeBuilding : Building
{
    public override bool Select(bool holdSelect)
    {
        base.Select(holdSelect);
        if (AppController.MAP_VISIT || holdSelect || level == 0)
            return false;
        _navigator.Push(Navigator.ScreenType.tribe);
        DeSelect();
        return true;
    }

    /// <summary>The tribe's levels are its own: nobody hears of a new level of the house, and it is not selected again.</summary>
    public override bool Upgrade(int gemCount)
    {
        if (!BeginUpgrade())
            return false;
        state = State.underConstruction;
        TellUpgrade(gemCount);
        OpenIfReady();
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        return true;
    }
}
