using Pellorin.Buildings;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Protocol;
using Pellorin.Scripting;

namespace Pellorin.Players;

/// <summary>The live state of the loaded player. The rules read and write its public properties by name, as "_player".</summary>
public sealed class Player : LoadingStateHandler, IContext
{
    readonly Context _context;

    public static Player? instance => Single<Player>.Instance;

    public int level { get; set; } = 1;
    public int money { get; set; }
    public int pearl { get; set; } // Gems.
    public int xp { get; set; }
    public int dailyRewardLastCollected { get; set; } // Seconds since 1970.
    public int dailyRewardIteration { get; set; }
    public int maxDailyRewardIteration { get; set; }
    public BuildingBank buildingCount { get; } = new();
    public Dictionary<int, Building> buildings { get; } = [];
    public ProfileKeyValueManager metadata => ProfileKeyValueManager.instance;

    public Player() => _context = new Context(this);

    /// <summary>Makes a loaded player the live one.</summary>
    public void Init(LoadData data)
    {
        (level, xp, money, pearl) = (data.Level, data.Xp, data.Money, data.Pearl);
        (dailyRewardLastCollected, dailyRewardIteration) = (data.DailyRewardLastCollected, data.DailyRewardIteration);
        if (!AppController.MAP_VISIT)
            PersistanceScript.Instance.LastSequenceNumber = data.LastSequenceNumber;
    }

    public Variant getVariable(string name) => _context.getVariable(name);

    public void setVariable(string name, Variant value) => _context.setVariable(name, value);
}
