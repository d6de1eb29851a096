namespace Pellorin.LocalServer;

/// <summary>What houses are built with comes from customers and caravans alone: no factory makes it.</summary>
static class Materials
{
    extension(Account account)
    {
        /// <summary>Some of the kind that the player has least of for his needs, with all that he was promised.</summary>
        /// <param name="count">How many.</param>
        /// <param name="others">Orders that are about to be promised, too.</param>
        public Dictionary<int, int> PromiseMaterial(int count, IEnumerable<OrderData>? others = null)
        {
            var player = account.Player;
            var promised = player.Orders.Concat(player.Ports.SelectMany(port => port.Lines ?? []).SelectMany(line => line.Orders))
                .Concat(others ?? [])
                .SelectMany(order => order.Reward ?? []).ToLookup(reward => reward.Key, reward => reward.Value);
            var scarce = account.KindsOf("material").MinBy(name =>
            {
                var kind = (int)Resource.GetType(name);
                return (player.Storage.GetValueOrDefault(kind) + promised[kind].Sum() + 1f) / account.Ask("share", name).AsInt;
            })!;
            return new() { [(int)Resource.GetType(scarce)] = count };
        }

        /// <summary>Goods leave the warehouse, as far as they are there: what was missing the player has bought.</summary>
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

        /// <summary>What an order pays for its goods.</summary>
        public void Deliver(OrderData order)
        {
            account.Take(order.Requirements);
            account.Player.Money += order.Money;
            account.Player.Xp += order.Xp;
        }
    }
}
