namespace Pellorin.Buildings;

/// <summary>A placeholder for a building whose type this version of the game does not support.</summary>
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
