namespace Pellorin.Buildings;

/// <summary>Stands for a kind that this version of the game does not know.</summary>
public sealed class UnknownBuilding : Building
{
    public override bool Select(bool isStationary)
    {
        if (!base.Select(isStationary) || isStationary)
            return false;
        DeSelect();
        return true;
    }
}
