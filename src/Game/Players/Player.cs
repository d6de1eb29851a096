namespace Pellorin.Players;

/// <summary>The live player of the session.</summary>
public class Player
{
    public int money { get; set; }
    public int pearl { get; set; } // Gems.
}
