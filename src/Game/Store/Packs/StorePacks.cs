using Thrift.Protocol;

namespace Pellorin.Store;

/// <summary>A list of packs, with the times at which their sale or offer starts and ends.</summary>
/// <remarks>The times are seconds since 1970 on the server's clock.</remarks>
public sealed class StorePacks : List<StorePack>
{
    public StorePacks()
    {
    }

    /// <param name="map">A map of the game rules with one map for each pack. The keys are ignored.</param>
    public StorePacks(OrderedDictionary<string, Variant> map) : base(map.Values.Select(value => new StorePack(value.AsMap!)))
    {
    }

    /// <param name="array">An array of the server's JavaScript program with one object for each pack.</param>
    public StorePacks(JsScriptValue array) : base(array.Items.Select(value => new StorePack(value)))
    {
    }

    public int arrivalTime { get; set; }
    public int deadline { get; set; }

    /// <summary>Whether the player has bought everything that the trader in the trade center offers.</summary>
    /// <remarks>The entry that offers an upgrade of the trade center is ignored.</remarks>
    public bool allSold => TrueForAll(pack => pack.key == StorePack.Collected || pack.type == StorePack.Type.purchase);

    /// <summary>Returns the offers of the trader in the trade center that were last saved on this device, or an empty list.</summary>
    public static StorePacks RestoreOfferData()
    {
        var packs = new StorePacks();
        if (!UserPrefs.HasKey(UserPrefs.prefKey.system_offers))
            return packs;
        try
        {
            var saved = ThriftCodec.FromJson<OfferDataList>(UserPrefs.GetString(UserPrefs.prefKey.system_offers));
            packs.AddRange(saved.Offers.Select(offer => new StorePack(offer)));
            (packs.arrivalTime, packs.deadline) = (saved.ArrivalTime, saved.Deadline);
        }
        catch (Exception error) when (error is TProtocolException or FormatException or ArgumentException)
        {
            Qeltlogger.LogWarning(error.Message);
        }
        return packs;
    }

    /// <summary>Saves the offers of the trader in the trade center on this device.</summary>
    /// <remarks>They replace the offers that were saved before.</remarks>
    public void BackupOfferData() => UserPrefs.SetString(UserPrefs.prefKey.system_offers, ThriftCodec.ToJson(
        new OfferDataList
        {
            ArrivalTime = arrivalTime,
            Deadline = deadline,
            Offers = ConvertAll(pack => new OfferData
            {
                OwnerId = (long)pack.type,
                Acceptor = pack.key,
                Collected = pack.key == StorePack.Collected,
                Cost = new() { Key = pack.cost.name, Value = pack.cost.count },
                Products = pack.outcomes.ToDictionary(outcome => (int)outcome.product.type, outcome => outcome.count),
            }),
        }));
}
