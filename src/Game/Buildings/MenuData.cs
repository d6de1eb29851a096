using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Buildings;

/// <summary>What the build menu offers, by category.</summary>
public sealed class MenuData : Dictionary<int, MenuTypeData>
{
    public static MenuData instance { get; } = [];

    /// <summary>Without arguments after everything has been counted anew.</summary>
    public event Events.OnRefresh? Onupdate;

    public void Refresh() => Onupdate.Raise(handler => handler(null));
}

/// <summary>A category of the build menu.</summary>
public sealed class MenuTypeData
{
    /// <summary>How many buildings of it can still be built at the player's level.</summary>
    public int numAvailables { get; set; }
}
