namespace Pellorin.Players;

public partial class Player
{
    /// <summary>Why gems, money or items came or went. The rules and the analytics know the reasons by their names.</summary>
    public enum ResourceUpdateEvent
    {
        NotSet,
        Unknown, // The rules gave a name that is none of these.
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
