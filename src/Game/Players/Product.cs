namespace Pellorin.Players;

/// <summary>An item kind with what the rules say of it.</summary>
public class Product(int type)
{
    public int type { get; } = type;
}
