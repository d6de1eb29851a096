namespace Pellorin.Buildings;

/// <summary>Shows what the player has achieved.</summary>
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
