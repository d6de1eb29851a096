namespace Pellorin.Social;

/// <summary>A league with its number, from 1, and its properties from the game rules.</summary>
public sealed record LeaguesData(int index, Variant awards)
{
    /// <summary>The number of points that a player needs to rise into this league.</summary>
    public int reachPoint => awards.AsMap!["reachPoint"].AsInt;
}
