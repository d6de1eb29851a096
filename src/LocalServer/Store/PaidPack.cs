namespace Pellorin.LocalServer;

/// <summary>A pack that the player has ordered or bought for real money, with the state of the purchase.</summary>
/// <remarks>It is part of the account's data, so that the goods and the state of the purchase are always saved together.</remarks>
public partial class PaidPack : Record
{
    /// <summary>The stages of a purchase, in their order.</summary>
    public enum Stage
    {
        ordered,
        paid,

        /// <summary>The contents of the pack have been added to the account.</summary>
        credited,

        /// <summary>The player has logged in after the contents were added, so the game has received them, too.</summary>
        loaded,
    }

    [Required(1), Secret] public partial string Receipt { get; set; }
    [Required(2)] public partial string Sku { get; set; }
    [Required(3)] public partial int Price { get; set; }

    /// <summary>The number of items of each type in the pack, as it was when the player started to pay.</summary>
    [Required(4)] public partial Dictionary<int, int> Goods { get; set; }

    /// <summary>The current <see cref="Stage"/> of the purchase, as a number.</summary>
    [Required(5)] public partial int State { get; set; }

    /// <summary>Whether the purchase is completed for the app store, so that the store no longer reports it to the game.</summary>
    /// <remarks>Always true after a payment on a web page, because no store knows of it.</remarks>
    [Required(6)] public partial bool IsConsumed { get; set; }
}
