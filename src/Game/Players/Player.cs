using Pellorin.Buildings;
using Pellorin.Core;
using Pellorin.Engine;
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
    public BuildingBank buildingCount { get; } = new();
    public Dictionary<int, Building> buildings { get; } = [];
    public ProfileKeyValueManager metadata => ProfileKeyValueManager.instance;

    public Player() => _context = new Context(this);

    public Variant getVariable(string name) => _context.getVariable(name);

    public void setVariable(string name, Variant value) => _context.setVariable(name, value);
}
