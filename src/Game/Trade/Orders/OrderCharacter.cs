namespace Pellorin.Trade;

/// <summary>A customer on the board.</summary>
public sealed class OrderCharacter(BuildingsRules rules, Order order)
{
    public MapElement.Type Type { get; } = rules.type;

    public Order Order { get; } = order;

    /// <summary>How many things he has to say.</summary>
    public int MessagesCount { get; } = rules.menuType;

    /// <summary>The drawing of his planet.</summary>
    public string planet { get; } = rules.notifType ?? "";
}
