namespace Pellorin.Buildings;

/// <summary>How the kinds of things on the map are presented: what the rules do not tell.</summary>
public class AssetsData
{
    public BuildingsRules[] buildings { get; init; } = [];

    public static AssetsData Load() => new();
}
