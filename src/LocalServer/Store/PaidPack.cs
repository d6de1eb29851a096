namespace Pellorin.LocalServer;

/// <summary>A pack that the player buys for real money. It stands in the account, so that goods and mark are saved together.</summary>
public partial class PaidPack : Record
{
    /// <summary>How far it is.</summary>
    public enum Stage
    {
        ordered,
        paid,

        /// <summary>Its goods are in the account.</summary>
        credited,

        /// <summary>The player has logged in since then, and so has its goods.</summary>
        loaded,
    }

    [Required(1), Secret] public partial string Receipt { get; set; }
    [Required(2)] public partial string Sku { get; set; }
    [Required(3)] public partial int Price { get; set; }

    /// <summary>Resource.Type to count, as it was when the player began to pay.</summary>
    [Required(4)] public partial Dictionary<int, int> Goods { get; set; }

    /// <summary>A <see cref="Stage"/>.</summary>
    [Required(5)] public partial int State { get; set; }

    /// <summary>The store no longer reports it. What was paid on a web page no store ever does.</summary>
    [Required(6)] public partial bool IsConsumed { get; set; }
}
