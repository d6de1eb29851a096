namespace Pellorin.Players;

public partial class Player
{
    /// <summary>The reasons for which the player's gems, money or items change, such as a purchase.</summary>
    /// <remarks>The game rules and the analytics services use the reasons by name.</remarks>
    public enum ResourceUpdateEvent
    {
        NotSet,
        Unknown, // The game rules gave a reason that is not in this list.
        OrderFulfilled,
        TradeCenter,
        OnLoadCargo,
        OnCreateStarted,
        OnUpgrade,
        OnCreateProductStarted,
        OnDestroy,
        StorePackageConsume,
        Donate,
        CoopShipLoadWithGem,
        BuyRequirements,
        RewardCollect,
        Gift,
        InviteReward,
        UnusedRequirements,
        ProducerSkipWithGem,
        ConstructionSkipWithGem,
        CaravansaryForceArrival,
    }
}
