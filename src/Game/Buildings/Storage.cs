namespace Pellorin.Buildings;

/// <summary>The warehouse.</summary>
public sealed class Storage : Building
{
    /// <summary>How many items it has room for.</summary>
    public int capacity => GetVariable(nameof(capacity)).AsInt;
}
