using Pellorin.Players;
using Pellorin.Scripting;

namespace Pellorin.Buildings;

// What the next level takes.
public partial class Building
{
    /// <summary>What the player has tapped last.</summary>
    public bool selected { get; protected set; }

    /// <summary>From 1000 on it is never locked.</summary>
    public int unlockLevel => _scriptEngine.GetBuildingUnlockLevel(typeString);

    public bool locked => unlockLevel is < 1000 and var needed && _player.level < needed;

    public Requirements upgradeRequirements
    {
        get
        {
            var requirements = new Requirements(GetVariable("upgradeRequirements").AsMap ?? []);
            if (GetVariable("upgradeCost").AsInt is > 0 and var cost)
                requirements.Add(new("money", cost));
            return requirements;
        }
    }

    /// <summary>Begins to build the next level, if the rules allow it.</summary>
    /// <param name="gemCount">What was paid for missing items.</param>
    public virtual bool Upgrade(int gemCount)
    {
        if (state != State.normal)
            return false;
        var upgrade = new ExecutionContext(typeString, this, "OnUpgrade");
        return _scriptEngine.FireCheck(upgrade) && _scriptEngine.FireEvent(upgrade);
    }
}
