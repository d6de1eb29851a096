namespace Pellorin.Buildings;

/// <summary>The hall of fame, a building that opens the list of the player's achievements, also for visitors of the city.</summary>
public sealed class AchievementBuilding : Building
{
    public override bool Select(bool holdSelect)
    {
        if (AppController.MAP_VISIT)
            DispatchSelectEvent(true, false);
        else if (!base.Select(holdSelect) || holdSelect)
            return false;
        _popupManager.Add(PopupManager.PopupType.achievement);
        if (!AppController.MAP_VISIT)
            DeSelect();
        return true;
    }
}
