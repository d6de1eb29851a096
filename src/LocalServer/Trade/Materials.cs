namespace Pellorin.LocalServer;

/// <summary>Extension methods that add goods to a player's warehouse, remove them, and choose building materials as rewards.</summary>
/// <remarks>No factory makes building materials.</remarks>
static class Materials
{
    extension(Account account)
    {
        /// <summary>
        /// Returns <paramref name="count"/> units of the building material that the player needs most, as the reward for a new order.
        /// Materials that other orders will bring count as available.
        /// </summary>
        /// <param name="others">Further new orders that the player's data does not contain yet.</param>
        public Dictionary<int, int> PromiseMaterial(int count, IEnumerable<OrderData>? others = null)
        {
            var player = account.Player;
            var promised = player.Orders.Concat(player.Ports.SelectMany(port => port.Lines ?? []).SelectMany(line => line.Orders))
                .Concat(others ?? [])
                .SelectMany(order => order.Reward ?? []).ToLookup(reward => reward.Key, reward => reward.Value);
            var scarce = account.GetNamesInTable("material").MinBy(name =>
            {
                var kind = (int)Resource.GetType(name);
                return (player.Storage.GetValueOrDefault(kind) + promised[kind].Sum() + 1f) / account.Ask("share", name).AsInt;
            })!;
            return new() { [(int)Resource.GetType(scarce)] = count };
        }

        /// <summary>Removes goods from the player's warehouse.</summary>
        /// <remarks>No stock falls below 0, because the player has bought what was missing.</remarks>
        /// <param name="goods">The number of items to remove, by item type.</param>
        public void Take(Dictionary<int, int> goods)
        {
            foreach (var (kind, count) in goods)
                account.Player.Storage[kind] = Math.Max(0, account.Player.Storage.GetValueOrDefault(kind) - count);
        }

        public void Give(Dictionary<int, int>? items)
        {
            foreach (var (kind, count) in items ?? [])
                account.Player.Storage[kind] = account.Player.Storage.GetValueOrDefault(kind) + count;
        }

        /// <summary>
        /// Removes the goods that an order requests from the player's warehouse, and adds the order's money and experience.
        /// </summary>
        public void Deliver(OrderData order)
        {
            account.Take(order.Requirements);
            account.Player.Money += order.Money;
            account.Player.Xp += order.Xp;
        }
    }
}
