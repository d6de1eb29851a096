namespace Pellorin.Store;

/// <summary>A store on this device. It answers later, never within a call, through the methods of <see cref="IAB"/>.</summary>
public interface IBillingPlugin
{
    /// <summary>Ends in <see cref="IAB.OnInit"/>.</summary>
    void Init(AndroidServiceBindData store);

    /// <summary>Ends in <see cref="IAB.OnPurchaseFinished"/>.</summary>
    void LaunchPurchase(string sku, string itemType);

    /// <summary>Ends in <see cref="IAB.OnConsumeFinished"/>. Until then the store reports the purchase with every inventory.</summary>
    void Consume(string sku);

    /// <summary>Ends in <see cref="IAB.OnQueryInventoryFinished"/>.</summary>
    void QueryInventory();
}

/// <summary>How a store's billing service is found, and its signatures are checked.</summary>
public sealed record AndroidServiceBindData(string? base64EncodedPublicKey = null, string? bindURL = null, string? packageURL = null);
