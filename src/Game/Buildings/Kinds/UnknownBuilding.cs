namespace Pellorin.Buildings;

/// <summary>Stands for a kind that this version of the game does not know.</summary>
public sealed class UnknownBuilding : Building
{
    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect) || holdSelect)
            return false;
        DeSelect();
        return true;
    }
}
