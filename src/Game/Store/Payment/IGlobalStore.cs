namespace Pellorin.Store;

/// <summary>The purchasing service of a worldwide app store, such as Google Play.</summary>
/// <remarks>
/// The service never answers before the called method has returned. After each start it reports again the purchases that have not been
/// confirmed.
/// </remarks>
public interface IGlobalStore
{
    /// <summary>
    /// Starts the app store's purchasing service, which calls <see cref="GlobalStoreIAPManager.OnInitialized"/> as soon as it is ready.
    /// </summary>
    /// <remarks>Nothing is called if the service cannot be reached.</remarks>
    void Initialize(IReadOnlyList<string> productIds);

    /// <summary>
    /// Starts the purchase of a product. The app store answers through <see cref="GlobalStoreIAPManager.ProcessPurchase"/> or
    /// <see cref="GlobalStoreIAPManager.OnPurchaseFailed"/>.
    /// </summary>
    void Buy(GlobalProduct product);

    /// <summary>Notifies the app store that the player has received a purchase, so that the store closes it.</summary>
    void Confirm(GlobalProduct product);
}

/// <summary>A product that a worldwide app store sells.</summary>
/// <param name="id">The id under which the store knows the product.</param>
/// <param name="localizedPriceString">The price as the store formats it for the player.</param>
/// <param name="receipt">
/// The receipt of a purchase: JSON that contains the store's own receipt as "Payload". Null if the product has not been bought.
/// </param>
public sealed record GlobalProduct(string id, string localizedPriceString, decimal localizedPrice, string isoCurrencyCode,
    string? receipt = null);
