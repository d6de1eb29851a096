namespace Pellorin.Buildings;

/// <summary>Where people live.</summary>
public sealed class Residency : Building
{
    /// <summary>How many.</summary>
    public int population => GetVariable(nameof(population)).AsInt;
}
