namespace Pellorin.Store;

/// <summary>The client of an app store that is installed on this device.</summary>
/// <remarks>The store answers through the methods of <see cref="IAB"/>, but never before the called method has returned.</remarks>
public interface IBillingPlugin
{
    /// <summary>Connects the game to the app store, which answers through <see cref="IAB.OnInit"/>.</summary>
    void Init(AndroidServiceBindData store);

    /// <summary>
    /// Starts the purchase of the pack with the key <paramref name="sku"/> in the app store, which answers through
    /// <see cref="IAB.OnPurchaseFinished"/>.
    /// </summary>
    void LaunchPurchase(string sku, string itemType);

    /// <summary>
    /// Notifies the app store that the player has received the pack with the key <paramref name="sku"/>. The store answers through
    /// <see cref="IAB.OnConsumeFinished"/>.
    /// </summary>
    /// <remarks>Until then, the store lists the purchase as open.</remarks>
    void Consume(string sku);

    /// <summary>
    /// Requests the player's unfinished purchases from the app store, which answers through <see cref="IAB.OnQueryInventoryFinished"/>.
    /// </summary>
    void QueryInventory();
}

/// <summary>The data that the game needs to connect to an app store's billing service on Android.</summary>
/// <remarks>The public key checks the signatures of the service.</remarks>
public sealed record AndroidServiceBindData(string? base64EncodedPublicKey = null, string? bindURL = null, string? packageURL = null);
