namespace Pellorin.LocalServer;

/// <summary>
/// A pack that the player buys for real money. It is part of the account's data, so that the goods and the state of the purchase are always
/// saved together.
/// </summary>
public partial class PaidPack : Record
{
    /// <summary>The stages of a purchase, in their order.</summary>
    public enum Stage
    {
        ordered,
        paid,

        /// <summary>The contents of the pack have been added to the account.</summary>
        credited,

        /// <summary>The player has logged in since then, so the game has received the contents, too.</summary>
        loaded,
    }

    [Required(1), Secret] public partial string Receipt { get; set; }
    [Required(2)] public partial string Sku { get; set; }
    [Required(3)] public partial int Price { get; set; }

    /// <summary>The numbers of items in the pack, by item type. They stay as they were when the player started to pay.</summary>
    [Required(4)] public partial Dictionary<int, int> Goods { get; set; }

    /// <summary>The current <see cref="Stage"/> of the purchase, as a number.</summary>
    [Required(5)] public partial int State { get; set; }

    /// <summary>
    /// Whether the store no longer reports the purchase as owned. Always true after a payment on a web page, because no store knows of it.
    /// </summary>
    [Required(6)] public partial bool IsConsumed { get; set; }
}
