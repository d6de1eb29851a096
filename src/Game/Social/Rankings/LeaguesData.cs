namespace Pellorin.Social;

/// <summary>A league, counted from 1, with what the rules say of it.</summary>
public sealed record LeaguesData(int index, Variant awards)
{
    /// <summary>The points with which one rises into it.</summary>
    public int reachPoint => awards.AsMap!["reachPoint"].AsInt;
}
