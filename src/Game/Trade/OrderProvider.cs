using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Protocol;

namespace Pellorin.Trade;

/// <summary>The board of customers with their orders.</summary>
public sealed class OrderProvider : LoadingStateHandler
{
    readonly List<OrderCharacter> currentOrderCharacters = [];

    public static OrderProvider? Instance => Single<OrderProvider>.Instance;

    public IReadOnlyList<OrderCharacter> CurrentOrderCharacters => currentOrderCharacters;

    /// <summary>Takes the server's whole set of orders.</summary>
    public Task UpdateOrders(IEnumerable<OrderData> orders) => Task.CompletedTask;
}
