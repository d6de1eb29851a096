namespace Pellorin.Buildings;

/// <summary>The tribe hall, a building that opens the page of the player's tribe.</summary>
public sealed class TribeBuilding : Building
{
    public override bool Select(bool holdSelect)
    {
        if (IsLockedForTraining())
            return false;
        base.Select(holdSelect);
        if (AppController.MAP_VISIT || holdSelect || level == 0)
            return false;
        _navigator.Push(Navigator.ScreenType.tribe);
        DeSelect();
        return true;
    }

    /// <summary>
    /// Starts the upgrade of the tribe hall, for which the player has paid the given number of gems. Returns false if the tribe hall cannot
    /// be upgraded now.
    /// </summary>
    /// <remarks>
    /// Does not raise ChangeLevel, because the tribe has its own levels. Does not select the building again either, because that would open
    /// the tribe's page.
    /// </remarks>
    public override bool Upgrade(int gemCount)
    {
        if (!BeginUpgrade())
            return false;
        state = State.underConstruction;
        ReportUpgrade(gemCount);
        OpenIfInstant();
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        return true;
    }
}
