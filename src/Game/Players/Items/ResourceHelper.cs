namespace Pellorin.Players;

/// <summary>The base class for objects that hold items and are created from the names of item types.</summary>
public abstract class ResourceHelper
{
    protected static Resource GetResource(string name) => new(name);
}
