namespace Pellorin.Buildings;

/// <summary>The town hall, which opens the list of the player's achievements.</summary>
public sealed class TownHall : Building
{
    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect) || holdSelect)
            return false;
        _popupManager.Add(PopupManager.PopupType.achievement);
        DeSelect();
        return true;
    }
}
