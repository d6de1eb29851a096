namespace Pellorin.Store;

/// <summary>
/// The purchasing service of the worldwide stores. It answers later, never within a call. What was bought and not confirmed
/// it reports again after each start.
/// </summary>
public interface IGlobalStore
{
    /// <summary>Ends in <see cref="GlobalStoreIAPManager.OnInitialized"/>, if the service can be reached.</summary>
    void Initialize(IReadOnlyList<string> productIds);

    /// <summary>Ends in <see cref="GlobalStoreIAPManager.ProcessPurchase"/> or <see cref="GlobalStoreIAPManager.OnPurchaseFailed"/>.</summary>
    void Buy(GlobalProduct product);

    /// <summary>The purchase has arrived: the store closes it.</summary>
    void Confirm(GlobalProduct product);
}

/// <summary>What a worldwide store sells.</summary>
/// <param name="id">As the store knows it.</param>
/// <param name="localizedPriceString">As the store writes it for this player.</param>
/// <param name="localizedPrice">The number in it.</param>
/// <param name="isoCurrencyCode">Such as "EUR".</param>
/// <param name="receipt">Of a purchase: JSON with the store's own receipt as "Payload".</param>
public sealed record GlobalProduct(string id, string localizedPriceString, decimal localizedPrice, string isoCurrencyCode, string? receipt = null);
