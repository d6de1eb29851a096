namespace Pellorin.Trade;

/// <summary>A customer at the order station, together with the customer's order.</summary>
public sealed class OrderCharacter(BuildingsRules rules, Order order)
{
    public MapElement.Type Type { get; } = rules.type;

    public Order Order { get; } = order;

    /// <summary>The number of different messages that the customer can say.</summary>
    public int MessagesCount { get; } = rules.menuType;

    /// <summary>The name of the image that shows the customer's planet.</summary>
    public string planet { get; } = rules.notifType ?? "";
}
