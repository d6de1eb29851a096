using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Players;

/// <summary>The live state of the loaded player.</summary>
public sealed class Player : LoadingStateHandler
{
    public static Player? instance => Single<Player>.Instance;

    public int money { get; set; }
    public int pearl { get; set; } // Gems.
}
