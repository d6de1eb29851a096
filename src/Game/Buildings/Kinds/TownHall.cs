namespace Pellorin.Buildings;

/// <summary>Shows what the player has achieved.</summary>
public sealed class TownHall : Building
{
    public override bool Select(bool isStationary)
    {
        if (!base.Select(isStationary) || isStationary)
            return false;
        _popupManager.Add(PopupManager.PopupType.achievement);
        DeSelect();
        return true;
    }
}
